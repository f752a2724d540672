/*
 * Declares the cheat tab for inviting friends, which leaves the work to the tier and referral
 * actions and keeps only the typed link itself.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/InviteFriends/Cheats/InviteFriendsCheats.h"

namespace Kavo::Features::InviteFriends {

class InviteFriendsCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    InviteFriendsCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<InviteFriendsTierCheatActions> tiers,
                                  Lazy<ReferralCheatActions> referral)
        : BaseCheatsTabHandler(std::move(registry)), _tiers(std::move(tiers)), _referral(std::move(referral)) {}

private:
    std::string TabId() const override { return "InviteFriends"; }
    void BuildContent() override;

    // Lazy, so the actions are resolved when a button first needs them, not with the tab.
    Lazy<InviteFriendsTierCheatActions> _tiers;
    Lazy<ReferralCheatActions> _referral;
    std::string _link;
};

}  // namespace Kavo::Features::InviteFriends
