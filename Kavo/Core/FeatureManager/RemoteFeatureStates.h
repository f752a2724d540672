#pragma once

#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"

namespace Kavo::Core {

// The states that the server owns, by feature. For a feature without one there are no events, and nothing happens.
class RemoteFeatureStates final : public Object {
public:
    explicit RemoteFeatureStates(const std::vector<Ref<IRemoteFeatureStateSyncTarget>>& states);

    std::vector<std::string> Keys() const;
    bool Contains(const std::string& featureKey) const { return _states.contains(featureKey); }
    std::vector<std::string> EventIds(const std::string& featureKey) const;
    std::optional<std::string> GetStateHash(const std::string& featureKey, const std::string& eventId) const;
    // Call this whenever the server is asked.
    void OnAsked(const std::string& featureKey, const std::string& eventId);

    // Takes over the server's state, unless the hash is the one that the game has. Returns false for a state that
    // doesn't fit: that is logged, and the old one stays.
    bool TryUpdate(const std::string& featureKey, const std::string& eventId, const JsonValue& remote,
                   const std::optional<std::string>& stateHash);
    void Remove(const std::string& featureKey, const std::string& eventId);
    // Stores what TryUpdate() and Remove() changed.
    void Commit(const std::string& featureKey);

private:
    IRemoteFeatureStateSyncTarget* Find(const std::string& featureKey) const;

    OrderedMap<std::string, Ref<IRemoteFeatureStateSyncTarget>> _states;
};

}  // namespace Kavo::Core
