#pragma once

#include "Kavo/Core/FeatureManager/FeatureLayers.h"

namespace Kavo::Core {

// Legacy: the game has the feature, and the server doesn't run it any more.
enum class FeatureLaunchStatus : std::int32_t { Active, Inactive, Legacy };
BOOST_DESCRIBE_ENUM(FeatureLaunchStatus, Active, Inactive, Legacy)

// What the server allows this player of one event.
struct FeatureAvailability {
    std::string FeatureKey;
    std::string EventId;
    int MinLevel = 0;  // the room from which on it may be seen
    FeatureLaunchStatus Status = FeatureLaunchStatus::Active;
    bool operator==(const FeatureAvailability&) const = default;
};

// Returns an active one, else the first; empty for none.
Ref<const FeatureAvailability> SelectBest(const std::vector<Ref<const FeatureAvailability>>& availabilities);

// Which events the server allows this player.
class IFeatureAvailabilityStore {
public:
    virtual ~IFeatureAvailabilityStore() = default;
    // Empty for an event that the server doesn't list.
    virtual Ref<const FeatureAvailability> GetAvailability(std::string_view featureKey,
                                                           std::string_view eventId) const = 0;
    virtual std::vector<Ref<const FeatureAvailability>> GetAvailabilities(std::string_view featureKey) const = 0;
    // True once the server has answered.
    virtual bool IsReady() const = 0;
    // Raised after the first answer, and after each one that differs from the one before.
    virtual Event<>& Ready() = 0;
    // Asks the server. What fails is reported, and what was known stays.
    virtual Task<> RefreshAsync(CancellationToken token) = 0;
};

using IFeatureAvailabilityLayer = IFeatureLayer<FeatureAvailability>;
using AvailabilityHideLayer = FeatureHideLayer<FeatureAvailability>;
using AvailabilityOverrideLayer = FeatureOverrideLayer<FeatureAvailability>;

// What the game goes by: the server's answer, with what developers hide and add.
class IFeatureAvailabilityService {
public:
    virtual ~IFeatureAvailabilityService() = default;
    // The best one of the feature, by SelectBest().
    virtual Ref<const FeatureAvailability> GetAvailability(const std::string& featureKey) const = 0;
    virtual Ref<const FeatureAvailability> GetAvailability(const std::string& featureKey,
                                                           std::string_view eventId) const = 0;
    virtual std::vector<Ref<const FeatureAvailability>> GetAvailabilities(const std::string& featureKey) const = 0;
    virtual bool IsReady() const = 0;
    // Raised after the server's first answer, and whenever an answer or a layer changes something.
    virtual Event<>& Ready() = 0;
    // Adds a layer for the events of that feature, until the subscription ends.
    [[nodiscard]] virtual Subscription AddLayer(const std::string& featureKey,
                                                Ref<IFeatureAvailabilityLayer> layer) = 0;
};

}  // namespace Kavo::Core
