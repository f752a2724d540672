/*
 * Offers a sync for a given scope and a way to wait for the first full one. The scope decides
 * between a request for features and one for single events, and only a full scope refreshes the
 * availability and releases the waiting callers. A completion source links the two public calls,
 * so a waiter needs no access to the sync itself.
 */
#pragma once

#include "Kavo/Core/FeatureManager/FeatureSyncProcessor.h"
#include "Kavo/Core/FeatureManager/IFeatureAvailabilityService.h"

namespace Kavo::Core {

// One sync of features with the server. What fails is reported; the next one tries again.
class FeatureSync final : public Object {
public:
    FeatureSync(std::vector<Ref<IFeatureConfiguration>> configurations, Ref<RemoteFeatureStates> remoteStates,
                Ref<IFeatureAvailabilityStore> availability, Ref<IFeatureGatewayServiceClient> gateway,
                Ref<FeatureSyncProcessor> processor, Ref<FeatureConfigurationStore> store,
                Ref<IFeatureStateTechAnalyticsReporter> analytics, Ref<IClock> clock)
        : _configurations(std::move(configurations)),
          _remoteStates(std::move(remoteStates)),
          _availability(std::move(availability)),
          _gateway(std::move(gateway)),
          _processor(std::move(processor)),
          _store(std::move(store)),
          _analytics(std::move(analytics)),
          _clock(std::move(clock)) {}

    // Throws if the token is cancelled, even when the work itself was already done. Other failures
    // of the sync don't reach the caller.
    Task<> SyncAsync(FeatureSyncScope scope, CancellationToken token);
    // Waits until the first full sync has ended, however it went. The token ends this wait only.
    Task<> WaitForFirstAsync(CancellationToken token) const { return Attached(_first.Task(), std::move(token)); }
    // Ends the wait of those who still hope for a first full sync; has no effect once that has
    // ended.
    void Dispose() override { _first.TryCancel(); }

private:
    Task<> RunAsync(FeatureSyncScope scope, CancellationToken token);
    // With areEvents the request goes to the gateway's call for events, otherwise to the one for
    // features.
    Task<> AskAndApplyAsync(GetFeaturesStateRequest request, bool areEvents, CancellationToken token);
    Task<GetFeaturesStateResponse> AskAsync(GetFeaturesStateRequest request, bool areEvents, CancellationToken token);
    GetFeaturesStateRequest BuildRequest(const FeatureSyncScope& scope) const;
    bool CanAskFor(const std::string& featureKey) const;
    void ReportErrors(const std::vector<FeatureErrorDataModel>& errors) const;

    const std::vector<Ref<IFeatureConfiguration>> _configurations;
    const Ref<RemoteFeatureStates> _remoteStates;
    const Ref<IFeatureAvailabilityStore> _availability;
    const Ref<IFeatureGatewayServiceClient> _gateway;
    const Ref<FeatureSyncProcessor> _processor;
    const Ref<FeatureConfigurationStore> _store;
    const Ref<IFeatureStateTechAnalyticsReporter> _analytics;
    const Ref<IClock> _clock;
    // Completed once and never reset, so later waits end at once.
    CompletionSource<> _first;
};

}  // namespace Kavo::Core
