/*
 * Connects the settings panel's controls to the events CloseClicked and Switched, and fades the
 * overlay behind the panel. Switches() is the one table that ties each toggle to its analytics
 * label and its field in SettingsData, so both the filling of the toggles and the reports of
 * changes go through it. OnCreated() has to run before Show(), which needs the alpha saved there.
 */
#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsViews.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Bingo::Settings {

COMPONENT(SettingsButtonView);
COMPONENT(BingoSettingsPanelView);

void BingoSettingsPanelView::OnCreated() {
    Component::OnCreated();
    // Saved before any fade has touched it. Show() starts from 0 and fades back to this value.
    _overlayAlpha = _overlay->Colour.A;
    _overlay->Owner().SetActive(false);
    for (const auto& button : {_closeButton, _overlayButton}) {
        _subscriptions.push_back(
            button->Clicked.Subscribe(this, [](BingoSettingsPanelView* self) { self->CloseClicked.Raise(); }));
    }
    for (const auto& [toggle, what] : Switches()) {
        // The lambda copies the switch, because the list from Switches() is gone by the time a
        // toggle changes.
        _subscriptions.push_back(toggle->ValueChanged.Subscribe(
            this, [what](BingoSettingsPanelView* self, bool isOn) { self->Switched.Raise(what, isOn); }));
    }
}

void BingoSettingsPanelView::InitializeSettings(const SettingsData& settings) {
    for (const auto& [toggle, what] : Switches()) {
        // Without notifying, or else loading the settings would raise Switched as if the player
        // had changed them.
        toggle->SetIsOnWithoutNotify(settings.*what.Value);
    }
}

void BingoSettingsPanelView::Show() {
    _overlay->Owner().SetActive(true);
    _overlay->Colour.A = 0;
    FadeOverlay(_overlayAlpha);
    _animation->Play();
}

Task<> BingoSettingsPanelView::HideAsync(CancellationToken token) {
    FadeOverlay(0);
    co_await PlayClipAsync(_animation, "", -1, 1, std::move(token));
    _overlay->Owner().SetActive(false);
}

void BingoSettingsPanelView::FadeOverlay(float alpha) {
    // A fade that is still running would fight with the new one over the same alpha, for example
    // when the panel is shown again while it hides.
    _fade.Kill();
    _fade = Tween::Fade(_overlay, alpha, OverlayFadeSeconds).LinkTo(this);
}

std::vector<std::pair<Handle<AnimatedToggleButton>, SettingsSwitch>> BingoSettingsPanelView::Switches() const {
    return {{_voiceToggle, {UiButtons::Voice, &SettingsData::IsVoiceEnabled}},
            {_soundsToggle, {UiButtons::Sounds, &SettingsData::IsSoundsEnabled}},
            {_musicToggle, {UiButtons::Music, &SettingsData::IsMusicEnabled}},
            {_hapticToggle, {UiButtons::Haptics, &SettingsData::IsHapticsEnabled}}};
}

}  // namespace Kavo::Bingo::Settings
