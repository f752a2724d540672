/*
 * Fills the cheats tab with buttons that each open the rules popup for one definition asset. The
 * paths aren't checked here: a wrong one is noticed when its button is tapped and the popup finds
 * no definition.
 */
#include "Kavo/Features/RulesPopup/Cheats/RulesPopupCheatsTabHandler.h"

#include "Kavo/Features/RulesPopup/RulesPopupController.h"

namespace Kavo::Features::RulesPopup {

static const ClassLogger Log("RulesPopupCheatsTabHandler");

void RulesPopupCheatsTabHandler::BuildContent() {
    AddSectionHeader("Round Ftue Rules");
    const auto addRound = [this](const char* text, const char* folder) {
        // The folder is the only part that differs, so "Cannon" gives
        // "BingoRoom/Prefabs/Ftue/Rules/Cannon/RulesPopupDefinition".
        AddRules(text, Text::Format("BingoRoom/Prefabs/Ftue/Rules/{0}/RulesPopupDefinition", folder));
    };
    addRound("Power-Ups Rules", "PowerUps");
    addRound("Character Rules", "Character");
    addRound("Cannon Rules", "Cannon");
    addRound("Four Cards Rules", "FourCards");
    addRound("Wild Daub Rules", "WildDaub");
    addRound("Multi Bingo Rules", "MultiBingo");
    AddSectionHeader("Other Rules");
    AddRules("BCS Rules", "Kavo/Features/Lobby/Popups/BcsPopup/Rules/RulesPopupDefinition");
    AddRules("Puzzles Rules", "Kavo/Features/Puzzles/Rules/RulesPopupDefinition");
    AddRules("Momentum Rules", "Kavo/Features/Momentum/Rules/RulesPopupDefinition");
    AddRules("Invite Friends Rules", "Kavo/Features/InviteFriends/Content/Rules/RulesPopupDefinition");
}

void RulesPopupCheatsTabHandler::AddRules(const std::string& text, std::string definitionPath) {
    // The callback runs long after this call has returned, so it owns its copy of the path.
    AddButton(text, [this, path = std::move(definitionPath)] {
        _panel->SetVisible(false);
        // A button callback can't wait for the popup, so the task is let go with the logger
        // attached.
        Forget(_showPopup->ShowAsync<RulesPopupController>({.DefinitionPath = path}, {}, ShowingBehaviour::Child()),
               Log, {});
    });
}

}  // namespace Kavo::Features::RulesPopup
