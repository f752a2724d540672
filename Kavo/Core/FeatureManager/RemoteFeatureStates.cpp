/*
 * Passes the sync's calls on to the state of a feature, which Find looks up by key. For an unknown
 * key the queries return something empty and the other calls do nothing. OnAsked belongs to the
 * moment of asking, TryUpdate and Remove to the answer, and Commit comes after them.
 */
#include "Kavo/Core/FeatureManager/RemoteFeatureStates.h"

namespace Kavo::Core {

static const ClassLogger Log("RemoteFeatureStates");

RemoteFeatureStates::RemoteFeatureStates(const std::vector<Ref<IRemoteFeatureStateSyncTarget>>& states) {
    for (const auto& state : states) {
        // On a duplicate key emplace keeps the first state and returns false; without the error
        // the second would silently never be synced.
        if (!_states.emplace(state->FeatureKey(), state).second) {
            throw ArgumentError("states", "Two remote states belong to the feature '" + state->FeatureKey() + "'.");
        }
    }
}

// The pointer is only borrowed: _states owns the state.
IRemoteFeatureStateSyncTarget* RemoteFeatureStates::Find(const std::string& featureKey) const {
    const auto state = _states.find(featureKey);
    return state == _states.end() ? nullptr : state->second.get();
}

std::vector<std::string> RemoteFeatureStates::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, state] : _states) {
        keys.push_back(key);
    }
    return keys;
}

std::vector<std::string> RemoteFeatureStates::EventIds(const std::string& featureKey) const {
    const auto* state = Find(featureKey);
    return state ? state->EventIds() : std::vector<std::string>();
}

std::optional<std::string> RemoteFeatureStates::GetStateHash(const std::string& featureKey,
                                                             const std::string& eventId) const {
    const auto* state = Find(featureKey);
    return state ? state->GetStateHash(eventId) : std::nullopt;
}

void RemoteFeatureStates::OnAsked(const std::string& featureKey, const std::string& eventId) {
    if (auto* state = Find(featureKey)) {
        state->OnAsked(eventId);
    }
}

bool RemoteFeatureStates::TryUpdate(const std::string& featureKey, const std::string& eventId, const JsonValue& remote,
                                    const std::optional<std::string>& stateHash) {
    auto* state = Find(featureKey);
    // An unknown feature counts as success, as nothing was refused. Equal hashes such as "h" and
    // "h" skip the update, but two missing ones don't: without a hash nobody knows whether the
    // data is the same.
    if (!state || (stateHash && stateHash == state->GetStateHash(eventId))) {
        return true;
    }
    try {
        state->Update(eventId, remote, stateHash);
        return true;
    } catch (...) {
        // Any error ends here, so one bad state doesn't stop the caller from going on with others.
        Log->Warn("Failed to apply remote state for '" + featureKey + "' event '" + eventId + "'",
                  std::current_exception());
        return false;
    }
}

void RemoteFeatureStates::Remove(const std::string& featureKey, const std::string& eventId) {
    if (auto* state = Find(featureKey)) {
        state->RemoveEvent(eventId);
    }
}

void RemoteFeatureStates::Commit(const std::string& featureKey) {
    if (auto* state = Find(featureKey)) {
        state->Commit();
    }
}

}  // namespace Kavo::Core
