/*
 * Runs the settings popup of the lobby: it fills the view, then answers the view's events. A
 * switch changes one field and applies the settings as a whole, a button opens a further popup or
 * the support page, and the version sends a card. Buttons arrive through the base, which has
 * tracked them already, so only OnSwitched() has to call Track() here.
 */
#include "Kavo/Features/Settings/SettingsLobbyPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Utility/BuildInfo.h"
#include "Kavo/Features/Settings/SettingsAboutPopupController.h"
#include "Kavo/Features/Settings/SettingsAccountPopupController.h"
#include "Kavo/Features/Settings/SettingsLanguagePopupController.h"

namespace Kavo::Features::Settings {

static const ClassLogger Log("SettingsLobbyPopupController");
static constexpr auto viewKey = "Kavo/Features/Settings/Content/kavo-ui-popup-settings-var";

SettingsLobbyPopupController::SettingsLobbyPopupController(Ref<UIPlaceholder> placeholder,
                                                           Ref<IUiAnalyticsTracker> analytics,
                                                           Ref<IShowPopupControllerCommand> showPopup,
                                                           Ref<ISettingsService> settings,
                                                           Ref<IVibrationSystem> vibration,
                                                           Ref<Cards::ICardsSender> cards, Ref<ISupportService> support)
    : SettingsPopupBase(UiScreens::Settings, std::move(placeholder), std::move(analytics)),
      _showPopup(std::move(showPopup)),
      _settings(std::move(settings)),
      _vibration(std::move(vibration)),
      _cards(std::move(cards)),
      _support(std::move(support)) {}

Task<> SettingsLobbyPopupController::FlowAsync(CancellationToken token) {
    const auto view = co_await LoadSettingsViewAsync<SettingsPopupView>(viewKey, token);
    // The toggles take these values without notifying, so filling the view neither tracks nor
    // applies anything.
    view->InitializeSettings(_settings->GetActiveSettings());
    view->SetVersion(BuildInfo::FullVersion());
    _switched = view->Switched.Subscribe(this, &SettingsLobbyPopupController::OnSwitched);
    _versionTripleClicked =
        view->VersionTripleClicked().Subscribe(this, &SettingsLobbyPopupController::OnVersionTripleClicked);
    co_await ShowViewUnlessSuspendedAsync(token);
}

// Returns the task of the opened popup or page instead of awaiting it. The names are tested in
// turn, and any name not matched here leads to support, so a new button of the view needs its own
// branch above the last line.
Task<> SettingsLobbyPopupController::OnButtonAsync(std::string button, CancellationToken token) {
    if (button == UiButtons::Languages) {
        return _showPopup->ShowAsync<SettingsLanguagePopupController>(std::move(token));
    }
    if (button == UiButtons::About) {
        return _showPopup->ShowAsync<SettingsAboutPopupController>(std::move(token));
    }
    if (button == UiButtons::SaveProgress) {
        return _showPopup->ShowAsync<SettingsAccountPopupController>(std::move(token));
    }
    return _support->OpenAsync(SupportContactArea::Settings, std::move(token));
}

void SettingsLobbyPopupController::OnSwitched(SettingsSwitch what, bool isOn) {
    Track(what.Name);
    // A copy, so that the other fields keep their values when the whole is applied.
    auto settings = _settings->GetActiveSettings();
    // The switch carries a pointer to its field: for the music switch this line writes
    // settings.IsMusicEnabled.
    settings.*what.Value = isOn;
    _settings->ApplySettings(settings);
    // Comparing the member pointers tells which switch it was. Switching haptics on gives a pulse,
    // after the new settings are applied; switching them off gives none.
    if (isOn && what.Value == &SettingsData::IsHapticsEnabled) {
        _vibration->Vibrate(VibrationRequest::Hard().WithIntensity(5));
    }
}

void SettingsLobbyPopupController::OnVersionTripleClicked() {
    _vibration->Vibrate(VibrationRequest::Medium());
    // An event handler cannot wait, so the task is let go, bound to the popup's lifetime.
    Forget(SendCardAsync(LifetimeToken()), Log, LifetimeToken());
}

Task<> SettingsLobbyPopupController::SendCardAsync(CancellationToken token) {
    // The false leaves the features' data out of this card, whatever the support configuration
    // says about dumps.
    const auto number = co_await _cards->SendCardAsync("settings", false, token);
    Log->Info("Bug report card sent: #" + Text::From(number));
}

}  // namespace Kavo::Features::Settings
