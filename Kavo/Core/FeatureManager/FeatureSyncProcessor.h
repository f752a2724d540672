#pragma once

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/FeatureManager/Api/IFeatureGatewayServiceClient.h"
#include "Kavo/Core/FeatureManager/FeatureConfigurationStore.h"
#include "Kavo/Core/FeatureManager/FeatureRuns.h"
#include "Kavo/Core/FeatureManager/FeatureSyncScheduler.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureStates.h"

namespace Kavo::Core {

// Turns what the game has of the features into a request to the server, and the answer into changes of their
// configurations and states. An event that doesn't fit doesn't affect the others.
class FeatureSyncProcessor final : public Object {
public:
    FeatureSyncProcessor(const std::vector<Ref<IFeatureConfiguration>>& configurations,
                         std::vector<Ref<IFeatureState>> states,
                         const std::vector<Ref<IFeatureEventRequestParametersProvider>>& parameters,
                         Ref<RemoteFeatureStates> remoteStates, Ref<IFeatureRoomProgressProvider> room,
                         Ref<FeatureConfigurationStore> store, Ref<FeatureRuns> runs,
                         Ref<IFeatureStateTechAnalyticsReporter> analytics);

    // Asks for all events of these features that the game knows.
    GetFeaturesStateRequest BuildRequest(const OrderedSet<std::string>& featureKeys) const;
    GetFeaturesStateRequest BuildEventsRequest(const FeatureEvents& events) const;

    // An event that was asked for and isn't in the answer has ended, unless something of its feature can't be read.
    Task<> ApplyAsync(GetFeaturesStateResponse response, GetFeaturesStateRequest request, CancellationToken token);

private:
    // The hashes that came with this answer, by FeatureEntryHash. They count once the configuration is saved.
    using NewHashes = OrderedMap<std::string, std::optional<std::string>>;
    using States = std::vector<Ref<IFeatureState>>;

    Ref<IFeatureConfiguration> Find(const std::string& featureKey) const;
    std::optional<std::string> ConfigHashOf(const std::string& featureKey, const std::string& eventId) const;
    FeatureRequest BuildFeatureRequest(const std::string& featureKey, const OrderedSet<std::string>& eventIds) const;

    Task<> ApplyFeatureAsync(FeatureResponse feature, OrderedSet<std::string> ended, CancellationToken token);
    bool Store(IFeatureConfiguration& configuration, const EventResponse& event, NewHashes& hashes,
               OrderedSet<std::string>& ended);
    bool TryStoreData(IFeatureConfiguration& configuration, const EventResponse& event, const States& ofOtherRuns);
    bool IsOwnDefault(const std::string& featureKey, const std::string& eventId) const;
    States StatesOfOtherRuns(const std::string& featureKey, const EventResponse& event, bool isEntryOfOther) const;
    void PrepareStates(const std::string& featureKey, const EventResponse& event, const States& ofOtherRuns);
    bool Clear(const std::string& featureKey, const std::string& eventId);

    OrderedMap<std::string, Ref<IFeatureConfiguration>> _configurations;
    const States _states;
    std::map<std::string, Ref<IFeatureEventRequestParametersProvider>> _parameters;
    const Ref<RemoteFeatureStates> _remoteStates;
    const Ref<IFeatureRoomProgressProvider> _room;
    const Ref<FeatureConfigurationStore> _store;
    const Ref<FeatureRuns> _runs;
    const Ref<IFeatureStateTechAnalyticsReporter> _analytics;
};

}  // namespace Kavo::Core
