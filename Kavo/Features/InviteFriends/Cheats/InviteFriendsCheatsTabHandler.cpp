/*
 * Fills the cheat tab with sections for progress, invited friends and referral. Each button runs
 * one action and writes the outcome into its section's note, which is made before the button so
 * that the callback can hold it.
 */
#include "Kavo/Features/InviteFriends/Cheats/InviteFriendsCheatsTabHandler.h"

namespace Kavo::Features::InviteFriends {

void InviteFriendsCheatsTabHandler::BuildContent() {
    AddSectionHeader("Progress");
    const auto status = CheatElements::AddNote(*Root(), "");
    // Captured by copy, as the buttons call it after this method has returned.
    const auto tell = [status](bool isDone) { status->Text = isDone ? "Done." : "No active event, or at its end."; };
    AddButton("Advance tier", [this, tell] { tell(_tiers->AdvanceTier()); });
    AddButton("Advance progress", [this, tell] { tell(_tiers->AdvanceProgress()); });
    AddSectionHeader("Invited friends");
    const auto added = CheatElements::AddNote(*Root(), "");
    constexpr int most = 4;
    for (int count = 1; count <= most; count++) {
        // Each button keeps its own copy of the count.
        AddButton(Text::Format("Add {0} invited friend(s)", count), [this, count, added] {
            added->Text = _tiers->AddInvitedFriends(count) ? "Done." : "No active event.";
        });
    }
    AddSectionHeader("Referral");
    // Each edit is kept in the handler, where the button below reads it when pressed.
    CheatElements::AddTextField(*Root(), "Link", _link, [this](const std::string& text) { _link = text; });
    const auto answer = CheatElements::AddNote(*Root(), "");
    AddButton("Simulate deep link", [this, answer] {
        answer->Text = _referral->SimulateDeepLink(_link) ? "Sent." : "The link has no deep_link_value.";
    });
}

}  // namespace Kavo::Features::InviteFriends
