/*
 * Uploads stored event batches one after another and removes each from the storage once it was
 * sent. FlushAsync() starts a pass on a worker or hands out the running one, and the pass takes
 * batches until the storage has no more, one fails or a limit is reached. As there is one pass at
 * a time, the refusal counter needs no lock, while the mutex guards the task that callers share.
 * EndAsync() cancels first and then waits for the pass.
 */
#include "Libraries/EventStream/BatchSender.h"

#include "Libraries/Annalo/Annalo.h"
#include "Libraries/EventStream/UserEventStorage.h"
#include "Libraries/Halcy.Api/ApiExceptions.h"

namespace EventStream {

static const Annalo::ClassLogger Log("BatchSender");

Task<bool> BatchSender::FlushAsync() {
    std::lock_guard lock(_mutex);
    // This is asked under the lock, because EndAsync() waits for the pass that it finds running.
    if (_lifetime.IsCancelled()) {
        return ReadyTask(false);
    }
    if (!_pass || _pass.IsFinished()) {
        // The pass holds a reference to this object, so the sender lives until the pass has ended.
        _pass = Workers::Run([self = Self(this)] { return self->SendAllAsync(); });
    }
    return _pass;
}

Task<> BatchSender::EndAsync() {
    _lifetime.Cancel();
    Task<bool> pass;
    {
        std::lock_guard lock(_mutex);
        // The task is copied so that the lock isn't held while waiting. A flush that had the lock
        // earlier has stored its pass by now, and a later one sees the cancellation.
        pass = _pass;
    }
    if (pass) {
        (void)co_await Settled(std::move(pass));
    }
}

Task<bool> BatchSender::SendAllAsync() {
    // Ends a pass even if new batches keep coming. The rest waits for the next one.
    constexpr int mostBatches = 16;
    auto last = Result::Sent;
    for (const bool isAuthorized : {true, false}) {
        // Without this reset a LastSent or Nothing from the user's round would keep the second
        // loop from starting.
        last = Result::Sent;
        for (int i = 0; i < mostBatches && last == Result::Sent; i++) {
            std::string userId = UserEventStorage::NoUser;
            if (isAuthorized) {
                // Asked before each batch, as the player may log out in between.
                userId = _config->AuthorizedFlagSource() ? _config->UserIdSource() : "";
                if (userId.empty()) {
                    break;
                }
            }
            auto sent = co_await Settled(SendAsync(std::move(userId), isAuthorized));
            // A cancelled send isn't a failure and isn't logged, but it ends the pass all the
            // same.
            if (sent.IsFailed()) {
                Log->Error("Stored events can't be sent.", sent.Error());
            }
            last = sent.IsCompleted() ? sent.Value() : Result::Failed;
        }
        if (last == Result::Failed) {
            co_return false;
        }
        auto& observer = *_config->Observer;
        (isAuthorized ? observer.AuthorisedSendFinished() : observer.UnAuthorisedSendFinished()).RaiseReporting();
    }
    co_return last != Result::Sent;
}

Task<BatchSender::Result> BatchSender::SendAsync(std::string userId, bool isAuthorized) {
    const auto token = _lifetime.Token();
    const auto batch = co_await _storage->GetBatchAsync(std::move(userId));
    if (!batch) {
        co_return Result::Nothing;
    }
    Tell(EventStage::BeforeSending, *batch, isAuthorized);
    auto sent = co_await Settled(_sender->SendAsync(*batch, isAuthorized, token));
    Tell(sent.IsCompleted() ? EventStage::SendingSuccess : EventStage::SendingFail, *batch, isAuthorized, sent.Error());
    auto& observer = *_config->Observer;
    if (sent.IsCompleted()) {
        observer.BatchSent().RaiseReporting(*batch);
        // Removed only after the upload succeeded. If the app ends before this line, the batch is
        // still stored and goes out again.
        co_await _storage->RemoveAsync(*batch);
        co_return batch->IsLast ? Result::LastSent : Result::Sent;
    }
    // A cancelled upload skips this block: it counts as no refusal, and the batch stays.
    if (sent.IsFailed()) {
        // Logged as information only, because without a network this happens every ten seconds.
        Log->Info("Events were not sent, and will be tried again.", sent.Error());
        observer.SendFailed().RaiseReporting({*batch, sent.Error()});
        if (auto reason = WhyBroken(*batch, sent.Error())) {
            Log->Warn(*reason);
            observer.BrokenBatch().RaiseReporting(*batch, *reason);
            // Dropping the batch lets those behind it move up. The pass still ends as failed, so
            // they wait for the next one.
            co_await _storage->RemoveAsync(*batch);
        }
    }
    co_return Result::Failed;
}

void BatchSender::Tell(EventStage stage, const JsonLineEventsBatch& batch, bool isAuthorized,
                       const std::exception_ptr& exception) const {
    if (_config->States) {
        _config->States->Tell(stage, batch.Events, batch.UserId, isAuthorized, exception);
    }
}

std::optional<std::string> BatchSender::WhyBroken(const JsonLineEventsBatch& batch, const std::exception_ptr& error) {
    const auto* refused = As<Halcy::Api::ApiResponseException>(error);
    // The exchange stores the new id in any case, so the count starts again as soon as another
    // batch fails.
    if (batch.File.Guid != std::exchange(_refusedBatch, batch.File.Guid)) {
        _refusals = 0;
    }
    // The order of the conditions matters, as the count only rises for a listed status code. A
    // lost network neither raises nor resets it. With 3 retries the refusals 1 to 3 keep the batch
    // and the fourth gives the reason to drop it. With 0 retries no batch is dropped here.
    if (_config->BrokenBatchSendRetries == 0 || !refused ||
        !_config->BrokenBatchErrorCodes.contains(refused->Response.StatusCode) ||
        ++_refusals <= _config->BrokenBatchSendRetries) {
        return std::nullopt;
    }
    return Text::Format("{0} times got status code assumed as error for batch {1}. Last status code {2}.", _refusals,
                        _refusedBatch, refused->Response.StatusCode);
}

}  // namespace EventStream
