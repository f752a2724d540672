#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Graphic.h"
#include "Kavo/Core/Settings/ISettingsService.h"
#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"
#include "Kavo/Core/Utility/Effects.h"

namespace Kavo::Bingo::Settings {

// Turns before the panel opens, and back when it has closed.
class SettingsButtonView : public Component {
public:
    Task<> NextClick(CancellationToken token) const { return _button->NextClick(std::move(token)); }
    Task<> PlayClickAnimationAsync(CancellationToken token) const {
        return PlayClipAsync(_animation, "", 1, 0, std::move(token));
    }
    Task<> PlayCloseAnimationAsync(CancellationToken token) const {
        return PlayClipAsync(_animation, "", -1, 1, std::move(token));
    }

private:
    Handle<Button> _button;
    Handle<ClipPlayer> _animation;

    BOOST_DESCRIBE_CLASS(SettingsButtonView, (Component), (), (), (_button, _animation))
};

// The player's switches, and the way out of the round. A tap beside the panel closes it, too.
class BingoSettingsPanelView : public Component {
public:
    static constexpr double OverlayFadeSeconds = 0.3;

    Event<> CloseClicked;
    Event<>& ExitClicked() const { return _exitButton->Clicked; }
    // Raised with the switch that the player has changed, and its new value.
    Event<SettingsSwitch, bool> Switched;

    void InitializeSettings(const SettingsData& settings);
    void ToggleExitButton(bool isVisible) { _exitButton->Owner().SetActive(isVisible); }
    void Show();
    Task<> HideAsync(CancellationToken token);

    void OnCreated() override;

private:
    std::vector<std::pair<Handle<AnimatedToggleButton>, SettingsSwitch>> Switches() const;
    void FadeOverlay(float alpha);

    Handle<AnimatedToggleButton> _voiceToggle;
    Handle<AnimatedToggleButton> _soundsToggle;
    Handle<AnimatedToggleButton> _musicToggle;
    Handle<AnimatedToggleButton> _hapticToggle;
    Handle<Button> _exitButton;
    Handle<Button> _closeButton;
    Handle<Button> _overlayButton;
    Handle<Graphic> _overlay;
    Handle<ClipPlayer> _animation;
    float _overlayAlpha = 0;
    Tween _fade;
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(BingoSettingsPanelView, (Component), (), (),
                         (_voiceToggle, _soundsToggle, _musicToggle, _hapticToggle, _exitButton, _closeButton,
                          _overlayButton, _overlay, _animation))
};

}  // namespace Kavo::Bingo::Settings
