#pragma once

#include "Engine/Scene/Transform.h"

namespace Kavo::Features::SkuSystem {
class IBalancePanelWidgetView;
}

namespace Kavo::Bingo::Room {

// The panel above the cards. Each widget of the round has a placeholder there, which can be shown and hidden.
class IRoundTopPanelView {
public:
    virtual ~IRoundTopPanelView() = default;
    virtual Handle<RectTransform> Panel() const = 0;
    virtual Handle<RectTransform> PowerUpChargerPlaceholder() const = 0;
    virtual Handle<RectTransform> BallCallerPlaceholder() const = 0;
    virtual Handle<RectTransform> CharacterPlaceholder() const = 0;
    virtual Handle<RectTransform> CharacterProgressBarPlaceholder() const = 0;
    virtual Handle<RectTransform> RoundTargetPlaceholder() const = 0;
    virtual Handle<RectTransform> BingosLeftPlaceholder() const = 0;
    virtual Handle<RectTransform> SettingsPlaceholder() const = 0;
    // Hidden until one of the functions below shows it.
    virtual Handle<RectTransform> BalancePlaceholder() const = 0;
    virtual Handle<Features::SkuSystem::IBalancePanelWidgetView> CoinsBalanceWidget() const = 0;

    // Makes room for the last chance: the panel grows narrower and comes down.
    virtual Task<> ExpandAsync(CancellationToken token) = 0;
    // The functions that show and hide a placeholder do nothing to one without a CanvasGroup.
    virtual Task<> ShowPlaceholderFromOffscreenAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    virtual Task<> ShowPlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    virtual Task<> HidePlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    virtual Task<> HidePlaceholderWithShrinkAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    // Plays the panel's reaction to something that hits it.
    virtual Task<> PlayRectFxAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::Room
