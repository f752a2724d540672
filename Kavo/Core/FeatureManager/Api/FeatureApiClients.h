#pragma once

#include "Kavo/Core/FeatureManager/Api/IFeatureAvailabilityApiClient.h"
#include "Kavo/Core/FeatureManager/Api/IFeatureGatewayServiceClient.h"
#include "Kavo/Core/Network/ApiClientBase.h"

namespace Kavo::Core {

class FeatureGatewayServiceClient final : public ApiClientBase, public IFeatureGatewayServiceClient {
public:
    FeatureGatewayServiceClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "kavo-feature-gateway-service") {}

    Task<GetFeaturesStateResponse> GetFeatureStateAsync(GetFeaturesStateRequest body,
                                                        CancellationToken token) override {
        return PostAsync<GetFeaturesStateResponse>("/public/features/v2/state", std::move(body), std::move(token));
    }
    Task<GetFeaturesStateResponse> GetFeatureEventsStateAsync(GetFeaturesStateRequest body,
                                                              CancellationToken token) override {
        return PostAsync<GetFeaturesStateResponse>("/public/features/v2/state/events", std::move(body),
                                                   std::move(token));
    }
};

class FeatureAvailabilityApiClient final : public ApiClientBase, public IFeatureAvailabilityApiClient {
public:
    FeatureAvailabilityApiClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "qmv-feature-availability-service") {}

    Task<GetAvailableFeaturesResponse> GetAvailableFeaturesAsync(CancellationToken token) override {
        return GetAsync<GetAvailableFeaturesResponse>("/public/v1/available-features", std::move(token));
    }
};

}  // namespace Kavo::Core
