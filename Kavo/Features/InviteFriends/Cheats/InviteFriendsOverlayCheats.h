/*
 * Offers ready-made configurations for the event and for the invitation link as scenarios of the
 * feature overlay. The event is launched with data from a file and for a limited time, whereas the
 * link is permanent and has its data written in place.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeature.h"

namespace Kavo::Features::InviteFriends {

class InviteFriendsOverlayCheat final : public FeatureOverlayCheat<OvraClientConfigurationDataModel> {
public:
    InviteFriendsOverlayCheat(Ref<InviteFriendsFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)) {}

    std::string Title() const override { return "Invite Friends"; }

private:
    std::vector<Builder> CreateScenarios() override {
        // Thirty days in seconds: 30 * 86'400 = 2'592'000.
        constexpr std::int64_t Month = 30 * 86'400;
        return {Launch("Active").WithDataFromFile("Configs/InviteFriends/ovra_invite_friends").WithDuration(Month)};
    }
};

class InviteLinkOverlayCheat final : public FeatureOverlayCheat<InviteLinkConfigurationDataModel> {
public:
    InviteLinkOverlayCheat(Ref<InviteLinkFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)) {}

    std::string Title() const override { return "Invite Link"; }

private:
    std::vector<Builder> CreateScenarios() override {
        // The link is all the data that this configuration is given here, so it needs no file.
        return {Permanent("Cheat link").WithData({.Link = "https://invite.example/r/cheat-invite-link"})};
    }
};

}  // namespace Kavo::Features::InviteFriends
