#pragma once

#include "Base/Random.h"
#include "Kavo/Core/Attribution/DeepLinkDispatcher.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"

namespace Kavo::Features::InviteFriends {

// Moves the player through the tiers. Nothing is paid.
class InviteFriendsTierCheatActions final : public Object {
public:
    InviteFriendsTierCheatActions(Ref<InviteFriendsFeatureConfiguration> configuration,
                                  Ref<InviteFriendsFeatureState> state)
        : _configuration(std::move(configuration)), _state(std::move(state)) {}

    // False without an event, or in the last tier.
    bool AdvanceTier();
    // False without an event, or when the tier is full.
    bool AdvanceProgress();
    // They wait to be counted, as those whom the server tells of. Gives how many came: a hundred at most, and none
    // without an event.
    int AddInvitedFriends(int count);

private:
    // Null without an event that has tiers.
    Ref<const OvraClientConfigurationDataModel> ActiveTiers() const;
    InviteFriendsRunState RunState() const;

    Ref<InviteFriendsFeatureConfiguration> _configuration;
    Ref<InviteFriendsFeatureState> _state;
    Random _random;
};

class ReferralCheatActions final : public Object {
public:
    explicit ReferralCheatActions(Ref<DeepLinkDispatcher> links) : _links(std::move(links)) {}

    // As if the player had followed it before he installed the game. False for a link that is meant for nobody.
    bool SimulateDeepLink(const std::string& link);

private:
    Ref<DeepLinkDispatcher> _links;
};

}  // namespace Kavo::Features::InviteFriends
