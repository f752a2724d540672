#pragma once

#include "Engine/Scene/Transform.h"

namespace Kavo::Features::SkuSystem {
class IBalancePanelWidgetView;
}

namespace Kavo::Bingo::Room {

// The panel above the cards. Each widget of the round has its place there, which comes and goes with it.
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
    // Hidden until somebody brings it in.
    virtual Handle<RectTransform> BalancePlaceholder() const = 0;
    virtual Handle<Features::SkuSystem::IBalancePanelWidgetView> CoinsBalanceWidget() const = 0;

    // Makes room for the last chance: the panel grows narrower and comes down.
    virtual Task<> ExpandAsync(CancellationToken token) = 0;
    // These do nothing to a placeholder that can't fade.
    virtual Task<> ShowPlaceholderFromOffscreenAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    virtual Task<> ShowPlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    virtual Task<> HidePlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    virtual Task<> HidePlaceholderWithShrinkAsync(Handle<RectTransform> placeholder, CancellationToken token) = 0;
    // The panel answers to something that hit it.
    virtual Task<> PlayRectFxAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::Room
