/*
 * Runs the settings panel from loading its view to delivering its result. FlowAsync waits for
 * _close, which the timer, the close button or the exit button completes, whichever comes first.
 * The handlers run beside it, and leave their outcome in _result and in the settings service.
 */
#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsPanelController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Bingo::Settings {

static const ClassLogger Log("SettingsPanelController");

Task<> SettingsPanelControllerBase::FlowAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<BingoSettingsPanelView>(
        ViewKey, &_roomLayoutView->SettingsPanelPlaceholder()->Owner(), token);
    ConfigureSettingsPanel(*view);
    view->InitializeSettings(_settings->GetActiveSettings());
    using Controller = SettingsPanelControllerBase;
    // Subscribed after the switches got their state, so that filling them in can't pass for a
    // choice of the player.
    UntilStopped(view->Switched.Subscribe(this, &Controller::OnSwitched));
    UntilStopped(view->CloseClicked.Subscribe(this, &Controller::OnCloseClicked));
    UntilStopped(view->ExitClicked().Subscribe(this, &Controller::OnExitClicked));
    view->Show();
    StayOpen();
    co_await Attached(_close.Task(), token);
    // While the panel hides, a tap on it still counts: the player may have meant the exit or a switch.
    co_await view->HideAsync(token);
    token.ThrowIfCancelled();
    Complete(_result);
}

void SettingsPanelControllerBase::StayOpen() {
    // Replaces the running countdown by a new one. Opened at 0 s and switched at 2 s, the panel
    // closes at 5 s instead of 3 s.
    std::exchange(_autoClose, CancellationSource(LifetimeToken())).Cancel();
    Forget(CloseLaterAsync(_autoClose.Token()), Log, _autoClose.Token());
}

Task<> SettingsPanelControllerBase::CloseLaterAsync(CancellationToken token) {
    co_await Delay(AutoCloseSeconds, std::move(token));
    // Try, because a tap may have completed it already.
    _close.TryComplete();
}

void SettingsPanelControllerBase::OnSwitched(SettingsSwitch what, bool isOn) {
    _analytics->TrackAction(UiScreens::RoomSettings, what.Name);
    StayOpen();
    // A copy, so that only the switched field changes and the service gets the whole set at once.
    auto settings = _settings->GetActiveSettings();
    settings.*what.Value = isOn;
    _settings->ApplySettings(settings);
}

void SettingsPanelControllerBase::OnCloseClicked() {
    _analytics->TrackAction(UiScreens::RoomSettings, UiButtons::Close);
    _close.TryComplete();
}

void SettingsPanelControllerBase::OnExitClicked() {
    _analytics->TrackAction(UiScreens::RoomSettings, UiButtons::Exit);
    // Set before _close completes, since that may resume FlowAsync. It also counts if _close was
    // completed before and the panel is just hiding.
    _result = SettingsPanelResult::ExitPopupRequested;
    _close.TryComplete();
}

void WelcomeRoundSettingsPanelController::ConfigureSettingsPanel(BingoSettingsPanelView& view) {
    view.ToggleExitButton(false);
    auto& container = *_placeholder->FingerContainer;
    // The view comes from another place in the room, so it takes over the layer of its new parent,
    // with everything below it.
    SetLayerRecursively(view.Owner(), container.Layer());
    view.Owner().SetParent(&container, Keep::Local);
}

}  // namespace Kavo::Bingo::Settings
