/*
 * Builds a developer tab with two rows of JSON and a button for each icon name of the bar. The
 * names come from a short-lived copy of the bar's template, whereas a press looks for the bar that
 * is in the scene at that moment. The rows don't follow the state by themselves: they show what
 * RefreshInfo last wrote, at the end of building or on a press of its button.
 */
#include "Kavo/Features/WidgetBar/Cheats/WidgetBarCheatsTabHandler.h"

#include "Engine/Assets/Template.h"
#include "Kavo/Core/CheatSystem/FindInScene.h"
#include "Kavo/Features/WidgetBar/BcsWidgetBarView.h"

namespace Kavo::Features::WidgetBar {

static const ClassLogger Log("WidgetBarCheatsTabHandler");

// Reads the names of the icons from the bar's template.
static std::vector<std::string> IconNames(SceneObject& parent) {
    const auto bar =
        Instantiate(Assets::Load<Template<BcsWidgetBarView>>("Art/widgets/kavo-ui-widget-bar/WidgetBar"), &parent);
    std::vector<std::string> names;
    for (const auto& [name, picture] : bar->Icons) {
        names.push_back(name);
    }
    // The names are copies, so they stay valid once the bar that they came from is destroyed.
    Destroy(&bar->Owner());
    return names;
}

void WidgetBarCheatsTabHandler::BuildContent() {
    AddSectionHeader("Info");
    AddInfoRow("Widget Bar Unlock States", _unlockStatesJson);
    AddInfoRow("Current Room Announcement", _announcementJson);
    AddButton("Refresh Info", [this] { RefreshInfo(); });
    AddSectionHeader("Icon Animations");
    const auto answer = CheatElements::AddNote(*Root(), "The bar stands below the popup before a round.");
    for (const auto& name : IconNames(*Root())) {
        // The list of names is gone when the button is pressed, so the handler holds its own copy.
        AddButton(name, [name, answer] {
            if (const auto bar = FindInScene<BcsWidgetBarView>()) {
                bar->PlayIconIdleAnimation(name);
                answer->Text = "Shown: " + name;
            } else {
                Log->Warn("Play widget bar icon animation '" + name + "': BcsWidgetBarView not found in scene");
                answer->Text = "There is no bar now. Open the popup before a round.";
            }
        });
    }
    RefreshInfo();
}

void WidgetBarCheatsTabHandler::RefreshInfo() {
    const auto state = _state->Data();
    // While the state has no data, the row reads null.
    _unlockStatesJson->SetValue(state ? Json::Write(state->WidgetBarUnlockStates) : "null");
    _announcementJson->SetValue(Json::Write(_rooms->GetConfig(_progress->CurrentRoomNumber())->Bcs.Announcement));
}

}  // namespace Kavo::Features::WidgetBar
