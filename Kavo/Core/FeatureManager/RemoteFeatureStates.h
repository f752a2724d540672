#pragma once

#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"

namespace Kavo::Core {

// The states that the server owns, by feature. A feature without one has no events here, and nothing happens to it.
class RemoteFeatureStates final : public Object {
public:
    explicit RemoteFeatureStates(const std::vector<Ref<IRemoteFeatureStateSyncTarget>>& states);

    std::vector<std::string> Keys() const;
    bool Contains(const std::string& featureKey) const { return _states.contains(featureKey); }
    std::vector<std::string> EventIds(const std::string& featureKey) const;
    std::optional<std::string> GetStateHash(const std::string& featureKey, const std::string& eventId) const;
    // With each question to the server.
    void OnAsked(const std::string& featureKey, const std::string& eventId);

    // Unless the hash is the one it has. A state that doesn't fit is logged, and the old one stays.
    void Update(const std::string& featureKey, const std::string& eventId, const JsonValue& remote,
                const std::optional<std::string>& stateHash);
    void Remove(const std::string& featureKey, const std::string& eventId);
    // Stores what the two changed.
    void Commit(const std::string& featureKey);

private:
    IRemoteFeatureStateSyncTarget* Find(const std::string& featureKey) const;

    OrderedMap<std::string, Ref<IRemoteFeatureStateSyncTarget>> _states;
};

}  // namespace Kavo::Core
