/*
 * Declares the component behind IRoundTopPanelView. Its getters hand out handles that the modules
 * of the round use as places for their widgets, and the same placeholders can be passed back to
 * the functions that show and hide them. All its fields are described to Boost.Describe, and none
 * is assigned by the class itself. It doesn't record which placeholders are shown; that state
 * lives in the scene objects and their CanvasGroups.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/Image.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoundTopPanelView.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Bingo::Room {

// A placeholder that is shown and hidden needs a CanvasGroup.
class RoundTopPanelView : public Component, public IRoundTopPanelView {
public:
    Handle<RectTransform> Panel() const override { return _panel; }
    Handle<RectTransform> PowerUpChargerPlaceholder() const override { return _powerUpChargerPlaceholder; }
    Handle<RectTransform> BallCallerPlaceholder() const override { return _ballCallerPlaceholder; }
    Handle<RectTransform> CharacterPlaceholder() const override { return _characterPlaceholder; }
    Handle<RectTransform> CharacterProgressBarPlaceholder() const override { return _characterProgressBarPlaceholder; }
    Handle<RectTransform> RoundTargetPlaceholder() const override { return _roundTargetPlaceholder; }
    Handle<RectTransform> BingosLeftPlaceholder() const override { return _bingosLeftPlaceholder; }
    Handle<RectTransform> SettingsPlaceholder() const override { return _settingsPlaceholder; }
    Handle<RectTransform> BalancePlaceholder() const override { return _balancePlaceholder; }
    Handle<Features::SkuSystem::IBalancePanelWidgetView> CoinsBalanceWidget() const override {
        return _coinsBalanceWidget;
    }

    // Keeps no note of having run, so the caller has to see to it that the panel expands only
    // once.
    Task<> ExpandAsync(CancellationToken token) override;
    Task<> ShowPlaceholderFromOffscreenAsync(Handle<RectTransform> placeholder, CancellationToken token) override;
    Task<> ShowPlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) override;
    Task<> HidePlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) override;
    Task<> HidePlaceholderWithShrinkAsync(Handle<RectTransform> placeholder, CancellationToken token) override;
    // Relies on `_reaction` being set and on a clip of the name "Reaction".
    Task<> PlayRectFxAsync(CancellationToken token) override { return _reaction->PlayAsync("Reaction", token); }

    void OnCreated() override;

private:
    // ExpandAsync() moves this one up and down but changes the width of `_background`, so the two
    // are separate handles.
    Handle<RectTransform> _panel;
    Handle<RectTransform> _background;
    // Both slot backgrounds fade to 0 in ExpandAsync(), and nothing in this class brings them
    // back.
    Handle<Graphic> _leftSlotBackground;
    Handle<Graphic> _rightSlotBackground;
    Handle<RectTransform> _powerUpChargerPlaceholder;
    Handle<RectTransform> _ballCallerPlaceholder;
    Handle<RectTransform> _characterPlaceholder;
    Handle<RectTransform> _characterProgressBarPlaceholder;
    Handle<RectTransform> _roundTargetPlaceholder;
    Handle<RectTransform> _bingosLeftPlaceholder;
    Handle<RectTransform> _settingsPlaceholder;
    // OnCreated() dereferences this handle without a check, so it has to be set before that call.
    Handle<RectTransform> _balancePlaceholder;
    Handle<Features::SkuSystem::IBalancePanelWidgetView> _coinsBalanceWidget;
    Handle<ClipPlayer> _reaction;
    // How far below its starting place the panel ends up after ExpandAsync(). It is subtracted
    // from Y, so a positive value means down: from -20, a drop of 50 leads to -70.
    float _expandedDrop = 50;

    // The names must match the fields above; a field left out would stay invisible to code that
    // goes through the described members.
    BOOST_DESCRIBE_CLASS(RoundTopPanelView, (Component), (), (),
                         (_panel, _background, _leftSlotBackground, _rightSlotBackground, _powerUpChargerPlaceholder,
                          _ballCallerPlaceholder, _characterPlaceholder, _characterProgressBarPlaceholder,
                          _roundTargetPlaceholder, _bingosLeftPlaceholder, _settingsPlaceholder, _balancePlaceholder,
                          _coinsBalanceWidget, _reaction, _expandedDrop))
};

}  // namespace Kavo::Bingo::Room
