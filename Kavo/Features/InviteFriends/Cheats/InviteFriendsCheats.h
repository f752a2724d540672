#pragma once

#include "Base/Random.h"
#include "Kavo/Core/Attribution/DeepLinkDispatcher.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"

namespace Kavo::Features::InviteFriends {

// Moves the player through the tiers, without paying anything.
class InviteFriendsTierCheatActions final : public Object {
public:
    InviteFriendsTierCheatActions(Ref<InviteFriendsFeatureConfiguration> configuration,
                                  Ref<InviteFriendsFeatureState> state)
        : _configuration(std::move(configuration)), _state(std::move(state)) {}

    // Returns false without an event, or in the last tier.
    bool AdvanceTier();
    // Returns false without an event, or when the tier is full.
    bool AdvanceProgress();
    // Adds friends who wait to be counted, as the server's do. Returns how many it has added: a hundred at most, and
    // none without an event.
    int AddInvitedFriends(int count);

private:
    // Null without an event, or if that has no tiers.
    Ref<const OvraClientConfigurationDataModel> ActiveTiers() const;
    InviteFriendsRunState RunState() const;

    Ref<InviteFriendsFeatureConfiguration> _configuration;
    Ref<InviteFriendsFeatureState> _state;
    Random _random;
};

class ReferralCheatActions final : public Object {
public:
    explicit ReferralCheatActions(Ref<DeepLinkDispatcher> links) : _links(std::move(links)) {}

    // Acts as if the player had followed the link before he installed the game. Returns false if the link has no
    // `deep_link_value`.
    bool SimulateDeepLink(const std::string& link);

private:
    Ref<DeepLinkDispatcher> _links;
};

}  // namespace Kavo::Features::InviteFriends
