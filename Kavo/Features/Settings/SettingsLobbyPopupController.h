#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"
#include "Kavo/Features/Cards/ICardsSender.h"
#include "Kavo/Features/Settings/ISupportService.h"
#include "Kavo/Features/Settings/SettingsPopupBase.h"

namespace Kavo::Features::Settings {

// The settings, as the lobby shows them: the player's switches, and the way to all other popups of the settings. Three
// taps on the version send a support card.
class SettingsLobbyPopupController final : public SettingsPopupBase {
public:
    SettingsLobbyPopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics,
                                 Ref<IShowPopupControllerCommand> showPopup, Ref<ISettingsService> settings,
                                 Ref<IVibrationSystem> vibration, Ref<Cards::ICardsSender> cards,
                                 Ref<ISupportService> support);

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnButtonAsync(std::string button, CancellationToken token) override;
    void OnSwitched(SettingsSwitch what, bool isOn);
    void OnVersionTripleClicked();
    Task<> SendCardAsync(CancellationToken token);

    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<ISettingsService> _settings;
    const Ref<IVibrationSystem> _vibration;
    const Ref<Cards::ICardsSender> _cards;
    const Ref<ISupportService> _support;
    Subscription _switched;
    Subscription _versionTripleClicked;
};

}  // namespace Kavo::Features::Settings
