/*
 * Declares the cheats tab that lists the rules popups. BuildContent creates the buttons through
 * AddRules, and a tap uses the two lazy services to hide the panel and show the popup.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"

namespace Kavo::Features::RulesPopup {

// Opens the rules of all features.
class RulesPopupCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    RulesPopupCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<IShowPopupControllerCommand> showPopup,
                               Lazy<ICheatsVisibilityToggle> panel)
        : BaseCheatsTabHandler(std::move(registry)), _showPopup(std::move(showPopup)), _panel(std::move(panel)) {}

private:
    std::string TabId() const override { return "Rules Popups"; }
    void BuildContent() override;
    // Expects the asset path of a RulesPopupDefinition, which is loaded when the button is tapped.
    void AddRules(const std::string& text, std::string definitionPath);

    Lazy<IShowPopupControllerCommand> _showPopup;
    Lazy<ICheatsVisibilityToggle> _panel;
};

}  // namespace Kavo::Features::RulesPopup
