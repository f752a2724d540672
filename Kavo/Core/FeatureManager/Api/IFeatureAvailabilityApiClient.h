#pragma once

#include "Base/SoundList.h"
#include "Kavo/Core/FeatureManager/IFeatureAvailabilityService.h"

namespace Kavo::Core {

// One event of a feature, with what the game needs of it.
struct FeatureLaunchDataModel {
    std::string Id;
    std::int32_t MinLevel = 0;
    FeatureLaunchStatus Status = FeatureLaunchStatus::Active;
    // Unix milliseconds: from then on a legacy launch counts as active.
    std::int64_t StartDate = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FeatureLaunchDataModel, (), (Id, MinLevel, Status, StartDate))

struct AvailableFeatureDataModel {
    std::string Id;
    SoundList<FeatureLaunchDataModel> Launches;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(AvailableFeatureDataModel, (), (Id, Launches))

struct GetAvailableFeaturesResponse {
    SoundList<AvailableFeatureDataModel> AvailableFeatures;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(GetAvailableFeaturesResponse, (), (AvailableFeatures))

// Asks the server which features this player may have.
class IFeatureAvailabilityApiClient {
public:
    virtual ~IFeatureAvailabilityApiClient() = default;
    virtual Task<GetAvailableFeaturesResponse> GetAvailableFeaturesAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Core
