/*
 * Collects events in memory and writes them to the storage on a worker, so that callers don't wait
 * for the disk. Events gather per user in the next round, and one save at a time takes whole
 * rounds, turns the events into JSON lines and hands these to the storage. The events of a round
 * share one task. Lines that couldn't be stored stay in _lines for the next wake-up, which saves
 * before it uploads. The mutex guards the rounds and flags, while _lines belongs to the running
 * save and needs no lock.
 */
#include "Libraries/EventStream/ObjectEventStream.h"

#include "Libraries/Annalo/Annalo.h"

namespace EventStream {

static const Annalo::ClassLogger Log("ObjectEventStream");

namespace {

// Removes line breaks, even escaped ones, as the collecting service can't read them.
std::string WithoutLineBreaks(std::string json) {
    std::size_t end = 0;
    for (std::size_t i = 0; i < json.size(); i++) {
        if (json[i] != '\\') {
            json[end++] = json[i];
        } else if (const char escaped = json[++i]; escaped == 'n' || escaped == 'r') {
            json[end++] = ' ';
        } else {
            json[end++] = '\\';
            json[end++] = escaped;
        }
    }
    json.resize(end);
    return json;
}

}  // namespace

void ObjectEventStream::Created() {
    _wakeUp = _config->Delays->Every(_config->BatchSenderWakeupPeriod, this, &ObjectEventStream::OnWakeUp);
}

Task<> ObjectEventStream::WriteAsync(Ref<TypedEventBase> event, std::string userId) {
    std::lock_guard lock(_mutex);
    if (_isEnded) {
        Log->Warn("An event came after the stream's end: " + event->EventType);
        return ReadyTask();
    }
    _next->Events[std::move(userId)].push_back(std::move(event));
    // After a failed save, events gather until the next wake-up tries again, so a full disk isn't
    // hit by each new event.
    if (!_isSaving && !_hasUnsaved) {
        StartSaving();
    }
    return _next->Stored.Task();
}

void ObjectEventStream::Dispose() {
    _wakeUp.Reset();
    {
        std::lock_guard lock(_mutex);
        if (std::exchange(_isEnded, true)) {
            return;
        }
    }
    Forget(EndAsync());
}

void ObjectEventStream::OnWakeUp() {
    Forget(WakeUpAsync());
}

Task<> ObjectEventStream::WakeUpAsync() {
    co_await SaveNowAsync();
    co_await _sender->FlushAsync();
}

Task<> ObjectEventStream::EndAsync() {
    // Started first but awaited after the saves, so that stopping the uploads doesn't delay them.
    // The storage closes last, when nothing here needs it any more.
    const auto sending = _sender->EndAsync();
    // Saves before anything else, as the process may be ending. It does so twice, because a save that was running
    // already may fail and leave its events to the next one.
    co_await SaveNowAsync();
    co_await SaveNowAsync();
    co_await sending;
    co_await _storage->CloseAsync();
}

Task<> ObjectEventStream::SaveNowAsync() {
    Task<> saving;
    {
        std::lock_guard lock(_mutex);
        if (!_isSaving && (_hasUnsaved || !_next->Events.empty())) {
            StartSaving();
        }
        // Copied under the lock, as StartSaving() replaces it. A failed save doesn't fail this
        // wait, because SaveAsync() gives the error to the round's task.
        saving = _saving;
    }
    co_await saving;
}

// Needs _mutex held and no save running.
void ObjectEventStream::StartSaving() {
    _isSaving = true;
    _saving = Workers::Run([self = Self(this)] { return self->SaveAsync(); });
}

Task<> ObjectEventStream::SaveAsync() {
    while (const auto round = TakeRound()) {
        for (const auto& [userId, events] : round->Events) {
            auto& lines = _lines[userId];
            if (!lines) {
                lines = std::make_shared<std::vector<std::string>>();
            }
            Write(events, *lines);
        }
        const auto stored = co_await Settled(StoreAsync());
        if (!stored.IsCompleted()) {
            {
                // Set before the round's task fails, so whoever reacts to the failure finds the
                // state settled. The unsaved lines stay in _lines.
                std::lock_guard lock(_mutex);
                _hasUnsaved = true;
                _isSaving = false;
            }
            round->Stored.TryFail(stored.Error());
            co_return;
        }
        round->Stored.TryComplete();
    }
}

Ref<ObjectEventStream::Round> ObjectEventStream::TakeRound() {
    std::lock_guard lock(_mutex);
    // Checks for work and clears _isSaving under one lock, so an event that comes just afterwards
    // starts a save of its own. The round taken may be empty if only older lines are left to
    // store.
    if (_next->Events.empty() && !_hasUnsaved) {
        _isSaving = false;
        return nullptr;
    }
    _hasUnsaved = false;
    return std::exchange(_next, std::make_shared<Round>());
}

// Completes the event here, on the worker, because the caller is mostly the game's main thread.
void ObjectEventStream::Complete(TypedEventBase& event) const {
    const auto fill = [](std::optional<std::string>& member, const std::optional<std::string>& value) {
        if (Text::Trim(member.value_or("")).empty()) {
            member = value;
        }
    };
    const auto& context = _config->Enrichment;
    fill(event.DeviceName, context.DeviceName);
    fill(event.GameClientName, context.GameClientName);
    fill(event.GameClientVersion, context.GameClientVersion);
    fill(event.OsName, context.OsName);
    fill(event.OsVersion, context.OsVersion);
    fill(event.EventId, Guid::New().Text());
}

void ObjectEventStream::Write(const std::vector<Ref<TypedEventBase>>& events, std::vector<std::string>& lines) const {
    for (const auto& event : events) {
        try {
            Complete(*event);
            auto line = WithoutLineBreaks(Json::Write(event->ToJson()));
            if (_config->EventSizeLimitInBytes > 0 && line.size() > _config->EventSizeLimitInBytes) {
                Log->Warn("An event is too large: " + event->EventType);
                _config->Observer->EventSizeOverLimit().RaiseReporting(line);
            } else {
                lines.push_back(std::move(line));
            }
        } catch (...) {
            Log->Error("An event can't be written: " + event->EventType, std::current_exception());
        }
    }
}

Task<bool> ObjectEventStream::AddAsync(std::string userId, Ref<std::vector<std::string>> lines) const {
    const auto states = _config->States;
    if (!states) {
        co_return co_await _storage->AddAsync(std::move(userId), std::move(lines));
    }
    // A copy, as the storage removes what it has stored from the list. If 2 of 5 lines are left,
    // the first 3 were saved and the last 2 failed.
    const auto all = *lines;
    const auto tell = [&](EventStage stage, auto begin, auto end, const std::exception_ptr& error = nullptr) {
        std::for_each(begin, end, [&](const std::string& line) { states->Tell(stage, line, userId, false, error); });
    };
    tell(EventStage::BeforeSaving, all.begin(), all.end());
    auto added = co_await Settled(_storage->AddAsync(userId, lines));
    const auto rest = all.end() - std::ssize(*lines);
    tell(EventStage::SavingSuccess, all.begin(), rest);
    tell(EventStage::SavingFail, rest, all.end(), added.Error());
    co_return added.Value();
}

Task<> ObjectEventStream::StoreAsync() {
    constexpr std::ptrdiff_t mostUnsaved = 1000;
    std::exception_ptr error;
    bool isBatchFull = false;
    for (const auto& [userId, lines] : _lines) {
        if (lines->empty()) {
            continue;
        }
        const auto added = co_await Settled(AddAsync(userId, lines));
        if (added.IsCompleted()) {
            isBatchFull |= Outcome(added).Value();
            continue;
        }
        error = added.Error();
        // Counted for each user: of 1200 unsaved lines, the oldest 200 go, so memory stays bounded
        // while the disk keeps failing.
        const auto tooMany = std::ssize(*lines) - mostUnsaved;
        Log->Error("Events could not be stored; the latest are kept for another try.", error);
        if (tooMany > 0) {
            lines->erase(lines->begin(), lines->begin() + tooMany);
        }
    }
    // Not awaited, so saving doesn't wait for an upload. It comes before the rethrow, so one
    // user's failure doesn't hold up another's full batch.
    if (isBatchFull) {
        Forget(_sender->FlushAsync());
    }
    if (error) {
        std::rethrow_exception(error);
    }
}

}  // namespace EventStream
