/*
 * Keeps a storage for each user and lets one call at a time work on them. The public calls first
 * take the turn, and all but closing go through EnterAsync, which on first use also takes the
 * folder and opens what is stored there. The private methods rely on the turn that their caller
 * holds and don't take it themselves. After each addition the total size is checked, and the
 * oldest batch of all users may go.
 */
#include "Libraries/EventStream/UserEventStorage.h"

#include "Base/Uri.h"
#include "Libraries/Annalo/Annalo.h"

namespace EventStream {

static const Annalo::ClassLogger Log("UserEventStorage");

Task<bool> UserEventStorage::AddAsync(std::string userId, Ref<std::vector<std::string>> lines) {
    const auto turn = co_await EnterAsync();
    const auto user = co_await OpenAsync(std::move(userId));
    const bool isFull = co_await user->AddAsync(std::move(lines));
    co_await LimitSizeAsync();
    co_return isFull;
}

Task<std::optional<JsonLineEventsBatch>> UserEventStorage::GetBatchAsync(std::string userId) {
    const auto turn = co_await EnterAsync();
    const auto user = _users.find(userId);
    // The folders found on disk were opened on entering, so a user who isn't known here has
    // nothing that can be sent.
    if (user == _users.end()) {
        co_return std::nullopt;
    }
    co_return co_await user->second->GetBatchAsync();
}

Task<> UserEventStorage::RemoveAsync(JsonLineEventsBatch batch) {
    const auto turn = co_await EnterAsync();
    const auto owner = _users.at(batch.UserId);
    co_await RemoveAsync(owner, std::move(batch));
}

Task<> UserEventStorage::RemoveAsync(Ref<EventStorage> owner, JsonLineEventsBatch batch) const {
    const auto& states = _config->States;
    if (states) {
        states->Tell(EventStage::BeforeRemoving, batch.Events, batch.UserId);
    }
    // A failed removal comes back as a value and isn't thrown. It is passed on only to the
    // observer of the states.
    const auto error = co_await owner->RemoveAsync(batch.File);
    if (states) {
        const auto stage = error ? EventStage::RemovingFail : EventStage::RemovingSuccess;
        states->Tell(stage, batch.Events, batch.UserId, false, error);
    }
}

Task<> UserEventStorage::CloseAsync() {
    // Takes the turn directly, because EnterAsync would open the storage just to close it, and
    // would throw on a second closing.
    const auto turn = co_await _turn.Enter();
    _isClosed = true;
    _folderTurn.Release();
}

// The caller has to keep the returned hold until it is done, as the turn lasts only that long.
Task<AsyncLock::Hold> UserEventStorage::EnterAsync() {
    auto turn = co_await _turn.Enter();
    if (_isClosed) {
        throw DisposedError("The event stream has ended.");
    }
    if (!_isOpen) {
        // If an earlier opening failed after taking the folder, its hold is still here. It has to
        // go first, or the next line would wait for this very object.
        _folderTurn = {};
        _folderTurn = co_await _config->StorageTurn->Enter();
        const auto root = _config->StorageBaseDir / "es0";
        for (const auto& folder : _config->FileSystem->EnumerateDirectories(root)) {
            // A folder that can't be read costs only its own user his events.
            const auto opened = co_await Settled(OpenAsync(Uri::Decode(folder.filename().string(), false)));
            if (!opened.IsCompleted()) {
                Log->Warn("The stored events of a user can't be read.", opened.Error());
            }
        }
        // Set only at the end, so after a failure the next call tries again. Users opened by then
        // are kept and not opened twice.
        _isOpen = true;
    }
    co_return turn;
}

Task<Ref<EventStorage>> UserEventStorage::OpenAsync(std::string userId) {
    if (const auto known = _users.find(userId); known != _users.end()) {
        co_return known->second;
    }
    // User ids come from a server, so they are escaped: they must not lead out of the folder.
    const auto user = Make<EventStorage>(_config->StorageBaseDir / "es0" / Uri::EncodeSegment(userId), userId, _config);
    co_await user->OpenAsync();
    // Entered only after opening succeeded, so a user whose folder failed is tried again at his
    // next event.
    _users[userId] = user;
    co_return user;
}

// Removes at most one batch in a call, the oldest of all users, and not always one of the user who
// has just stored something.
Task<> UserEventStorage::LimitSizeAsync() {
    std::int64_t size = 0;
    Ref<EventStorage> owner;
    std::string ownerId;
    for (const auto& [id, user] : _users) {
        size += user->Size();
        const auto* batch = user->OldestBatch();
        if (batch && (!owner || batch->Created < owner->OldestBatch()->Created)) {
            owner = user;
            ownerId = id;
        }
    }
    if (size > _config->StorageSizeLimitInBytes && owner) {
        // The batch is copied, since it is still needed for the report after its owner has removed
        // it.
        JsonLineEventsBatch batch{.UserId = ownerId, .File = *owner->OldestBatch()};
        // The content is needed only to tell the states which events go, so without them the file
        // isn't read.
        if (_config->States) {
            batch.Events = co_await owner->ReadAsync(batch.File.File);
        }
        co_await RemoveAsync(owner, batch);
        _config->Observer->BatchEviction().RaiseReporting(batch.File);
    }
}

}  // namespace EventStream
