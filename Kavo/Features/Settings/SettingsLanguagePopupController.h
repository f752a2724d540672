/*
 * Declares the controller of the language popup, built on the common base of the settings' popups.
 */
#pragma once

#include "Engine/Localization/Localization.h"

#include "Kavo/Features/Settings/SettingsPopupBase.h"

namespace Kavo::Features::Settings {

// Lets the player choose among the languages of the game.
class SettingsLanguagePopupController final : public SettingsPopupBase {
public:
    SettingsLanguagePopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics);

private:
    Task<> FlowAsync(CancellationToken token) override;
    // The view adds no button besides the cross, which the base handles itself.
    Task<> OnButtonAsync(std::string, CancellationToken) override { return ReadyTask(); }
    void OnSelected(std::size_t index);

    // Kept for the popup's lifetime, because the indices reported by the view refer to this order.
    const std::vector<Localization::Language> _languages = Localization::Languages();
    Subscription _selected;
};

}  // namespace Kavo::Features::Settings
