/*
 * Acknowledges messages at once or in batches, as the mode says. For batches, Ack() only notes the
 * newest id and counts; the first id starts SendLatest(), which waits and then sends one id for
 * all. Stop() cancels both the wait and the sending through _stopping.
 */
#include "Libraries/Corbel.V6/Stomp/ClientAcks.h"

#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Corbel::V6 {

static constexpr auto Window = std::chrono::milliseconds(32);
static constexpr int MaxCount = 1000;

Task<> ClientAcks::Ack(std::string ackId) {
    if (_mode == ClientAckMode::None) {
        return ReadyTask();
    }
    if (_stopping.IsCancelled()) {
        return FailedTask(std::make_exception_ptr(StoppedException("Client ack has been stopped")));
    }
    if (_mode == ClientAckMode::Individual) {
        return _sender(std::move(ackId), _stopping.Token());
    }
    _observer->OnAckRequested(ackId);
    _latest = std::move(ackId);
    // Only the first id starts a send. Ids 1 to 5 within 32 ms lead to one frame with 5, and the
    // 1000th id ends the wait early.
    if (++_count == 1) {
        Forget(SendLatest());
    } else if (_count == MaxCount) {
        _window.Cancel();
    }
    return ReadyTask();
}

Task<> ClientAcks::SendLatest() {
    // Each batch needs a new source, as a cancelled one stays so. Its link to _stopping lets
    // Stop() end the wait too.
    _window = CancellationSource(_stopping.Token());
    (void)co_await Quietly(_delays->Delay(Window, _window.Token()));
    if (_stopping.IsCancelled()) {
        co_return;
    }
    // Reset before the sending is awaited, so that ids arriving meanwhile start the next batch.
    // The copy keeps the id that was really sent for the observer.
    _count = 0;
    auto ackId = _latest;
    auto outcome = co_await Settled(_sender(ackId, _stopping.Token()));
    if (outcome.IsCompleted()) {
        _observer->OnAckCompleted(ackId);
    } else if (!_stopping.IsCancelled()) {
        _onFailure(outcome.Error());
    }
}

void ClientAcks::Stop() {
    // Checked before cancelling, so the observer hears of the stop once, even if Stop() is called
    // again.
    if (_mode == ClientAckMode::Multiple && !_stopping.IsCancelled()) {
        _observer->OnStop();
    }
    _stopping.Cancel();
}

}  // namespace Corbel::V6
