#pragma once

#include "Kavo/Core/FeatureManager/Api/FriendsDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

namespace Kavo::Features::InviteFriends {

// The event has tiers of milestones. Each milestone is reached when enough invited friends have joined the game.
class InviteFriendsFeatureConfiguration final : public OvraFeatureConfigurationBase {
public:
    static constexpr auto ConfigKey = "invite_friends";
    std::string Key() const override { return ConfigKey; }
};

// The link that the player sends to his friends.
class InviteLinkFeatureConfiguration final : public FeatureConfiguration<InviteLinkConfigurationDataModel> {
public:
    std::string Key() const override { return "invite_link"; }
};

class InviteFriendsEligibilityTracker final : public FeatureEligibilityTracker {
public:
    InviteFriendsEligibilityTracker(Ref<InviteFriendsFeatureConfiguration> configuration,
                                    Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(std::move(configuration), std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::InviteFriends
