/*
 * Keeps for each event the part that the server sends and, if the state has a local type, a part
 * of its own. With a local type, the local parts make up the main record and the remote ones the
 * auxiliary record; without it, the remote parts are the main record. Update() stores an answer
 * without telling anybody, and Commit() then saves and announces what has gathered, once. Edits
 * made by EditRemote() show at once and are applied again to later answers, until they are marked
 * as told and OnAsked() drops them.
 */
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"

namespace Kavo::Core {

namespace {

// Both records have this shape, but each fills only its half: local parts go into Local, remote
// ones into Remote and StateHash.
struct SavedEvent {
    JsonValue Local;
    JsonValue Remote;
    std::optional<std::string> StateHash;

    // Earlier versions of the game wrote "StateHash", and some left out players whom they couldn't read. Without the
    // hash, the server sends the state again.
    static constexpr auto JsonRules = Json::Stored(Json::Member(&SavedEvent::StateHash, Json::Name("Hash")));
};
BOOST_DESCRIBE_STRUCT(SavedEvent, (), (Local, Remote, StateHash))

struct SavedEvents {
    OrderedMap<std::string, SavedEvent> Events;
};
BOOST_DESCRIBE_STRUCT(SavedEvents, (), (Events))

SavedEvents EventsOf(const JsonValue& saved) {
    return saved.is_null() ? SavedEvents() : Json::FromValue<SavedEvents>(saved);
}

}  // namespace

// LocalParts has no JSON of its own: Serialize() and Restore() write and read the local part of each event.
const FeatureDataType& RemoteFeatureStateBase::LocalPartsType() {
    static constexpr FeatureDataType type{nullptr, []() -> Ref<void> { return std::make_shared<LocalParts>(); }};
    return type;
}

std::string RemoteFeatureStateBase::Serialize() const {
    if (!_localType) {
        return SerializeRemote();
    }
    SavedEvents saved;
    for (const auto& [eventId, local] : RunningLocals()) {
        saved.Events[eventId].Local = Json::Parse(_localType->Write(local.get()));
    }
    return Json::Write(saved);
}

std::string RemoteFeatureStateBase::SerializeRemote() const {
    SavedEvents saved;
    for (const auto& [eventId, remote] : _remotes) {
        // After an edit the data is no longer what the hash stands for. The edits themselves
        // aren't saved, so after a restart it takes a fresh state from the server to settle
        // things.
        saved.Events[eventId] = {.Remote = Json::Parse(_remoteType.Write(remote.Data.get())),
                                 .StateHash = remote.IsEdited ? std::nullopt : remote.StateHash};
    }
    return Json::Write(saved);
}

void RemoteFeatureStateBase::Restore(const JsonValue& saved) {
    // Collected apart and set at the end, so that a JsonError on the way leaves the local parts as
    // they were.
    auto locals = std::make_shared<LocalParts>();
    if (_localType) {
        for (const auto& [eventId, event] : EventsOf(saved).Events) {
            if (auto local = _localType->Read(event.Local)) {
                (*locals)[eventId] = std::move(local);
            }
        }
    } else {
        RestoreAuxiliary(saved);
    }
    ChangeOwnData([&] { SetAnyData(std::move(locals)); });
}

void RemoteFeatureStateBase::RestoreAuxiliary(const JsonValue& saved) {
    _remotes.clear();
    _newEdits.clear();
    for (const auto& [eventId, event] : EventsOf(saved).Events) {
        if (auto remote = _remoteType.Read(event.Remote)) {
            _remotes[eventId] = {std::move(remote), event.StateHash};
        }
    }
}

// Drops the local part alone; the remote part and its waiting edits stay. Without a local part,
// nothing is saved or raised.
void RemoteFeatureStateBase::ResetEvent(const std::string& eventId) {
    if (Locals() && Locals()->erase(eventId) > 0) {
        Save(eventId);
        RaiseChanged();
    }
}

std::vector<std::string> RemoteFeatureStateBase::EventIds() const {
    // A set, as an event may have both parts: locals for a and b and remotes for b and c give a,
    // b, c.
    OrderedSet<std::string> eventIds;
    if (Locals()) {
        for (const auto& [eventId, local] : *Locals()) {
            eventIds.insert(eventId);
        }
    }
    for (const auto& [eventId, remote] : _remotes) {
        eventIds.insert(eventId);
    }
    return {eventIds.begin(), eventIds.end()};
}

std::optional<std::string> RemoteFeatureStateBase::GetStateHash(const std::string& eventId) const {
    const auto remote = _remotes.find(eventId);
    return remote == _remotes.end() ? std::nullopt : remote->second.StateHash;
}

void RemoteFeatureStateBase::OnAsked(const std::string& eventId) {
    std::erase_if(_newEdits[eventId], [](const Ref<RemoteEdit>& edit) { return edit->IsTold; });
}

std::string RemoteFeatureStateBase::WriteRemote(const std::string& eventId) const {
    return _remoteType.Write(AnyRemote(eventId).get());
}

void RemoteFeatureStateBase::Update(const std::string& eventId, const JsonValue& remote,
                                    std::optional<std::string> stateHash) {
    auto data = _remoteType.Read(remote);
    const auto& edits = _newEdits[eventId];
    const bool isEdited = data && !edits.empty();
    if (isEdited) {
        // Told edits count here too, as OnAsked() drops them only afterwards. With one told and
        // one untold edit, both change this answer, and only the untold one is applied to the
        // next.
        for (const auto& edit : edits) {
            edit->Apply(data.get());
        }
    }
    OnAsked(eventId);
    // Without the hash, the server sends the state again with its next answer.
    _remotes[eventId] = {std::move(data), isEdited ? std::nullopt : std::move(stateHash), isEdited};
    _hasPendingSyncChanges = true;
}

void RemoteFeatureStateBase::RemoveEvent(const std::string& eventId) {
    _newEdits.erase(eventId);
    _hasPendingSyncChanges |= _remotes.erase(eventId) > 0;
    ChangeOwnData([&] {
        if (Locals() && Locals()->erase(eventId) > 0) {
            // SerializeRemote() writes all events, so the save below covers every waiting change
            // and Commit() needn't repeat it. Without a local part to erase, the removal waits for
            // Commit().
            _hasPendingSyncChanges = false;
            OnAuxiliarySaveTriggered().Raise(RemoteKey(), SerializeRemote());
            Save(eventId);
            RaiseChanged();
        }
    });
}

void RemoteFeatureStateBase::Commit() {
    // The flag is cleared before anything is raised, so an Update() made by a listener waits for
    // the next Commit() and isn't lost.
    if (std::exchange(_hasPendingSyncChanges, false)) {
        OnRemoteChanged(FeatureEventIds::Default);
    }
}

Ref<void> RemoteFeatureStateBase::AnyRemote(const std::string& eventId) const {
    const auto remote = _remotes.find(eventId);
    return remote == _remotes.end() ? nullptr : remote->second.Data;
}

void RemoteFeatureStateBase::OnRemoteChanged(const std::string& eventId) {
    if (_localType) {
        OnAuxiliarySaveTriggered().Raise(RemoteKey(), SerializeRemote());
    } else {
        Save(eventId);
    }
    RaiseChanged();
}

Ref<RemoteEdit> RemoteFeatureStateBase::EditRemote(const std::string& eventId,
                                                   std::function<void(void* remote)> apply) {
    auto edit = std::make_shared<RemoteEdit>(std::move(apply));
    _newEdits[eventId].push_back(edit);
    // Without data from the server the edit just waits, and Update() applies it when data comes.
    // IsEdited has to be set before OnRemoteChanged(), or the old hash would be saved with the
    // edited data.
    if (const auto remote = AnyRemote(eventId)) {
        edit->Apply(remote.get());
        _remotes[eventId].IsEdited = true;
        OnRemoteChanged(eventId);
    }
    return edit;
}

// The change isn't taken back out of the data. It stays until the next answer, for which the
// missing hash makes the server send the state again.
void RemoteFeatureStateBase::ForgetEdit(const std::string& eventId, const Ref<RemoteEdit>& edit) {
    std::erase(_newEdits[eventId], edit);
    ForgetStateHash(eventId);
}

void RemoteFeatureStateBase::ForgetStateHash(const std::string& eventId) {
    if (_remotes.contains(eventId)) {
        _remotes[eventId].StateHash.reset();
    }
}

Ref<void> RemoteFeatureStateBase::AnyLocal(const std::string& eventId) const {
    if (!Locals()) {
        return nullptr;
    }
    const auto local = Locals()->find(eventId);
    return local == Locals()->end() ? nullptr : local->second;
}

void RemoteFeatureStateBase::SetAnyLocal(const std::string& eventId, Ref<void> local) {
    RunningLocals()[eventId] = std::move(local);
    Save(eventId);
    RaiseChanged();
}

}  // namespace Kavo::Core
