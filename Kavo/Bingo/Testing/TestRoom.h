/*
 * Serves as the layout of a room without its prefab: each getter hands out a public field that the
 * test fills in. Most placeholders share the one transform in Place, while cards, bottom panel and
 * chest rewards have their own. The setters replace a field and do nothing more, so a later getter
 * call returns the new handle.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"

namespace Kavo::Bingo::Room {

// A room whose cards may take all above its bottom panel. Parts that a test doesn't set are empty.
class TestRoom final : public Object, public IRoomLayoutView {
public:
    Handle<RectTransform> BackgroundSizeProvider() const override { return Place; }
    Handle<RectTransform> CardsSizeProvider() const override { return Cards; }
    // Shares Place with the popups, the countdown and other widgets, so a test can't tell them
    // apart by their parent.
    Handle<RectTransform> RoundChestPlaceholder() const override { return Place; }
    // Stays empty until a test or the code under test sets it; it doesn't fall back to Place.
    Handle<RectTransform> RoundChestRewardsOrigin() const override { return ChestOrigin; }
    void SetRoundChestRewardsOrigin(Handle<RectTransform> origin) override { ChestOrigin = std::move(origin); }
    Handle<RectTransform> BottomPanelPlaceholder() const override { return Panel; }
    Handle<RectTransform> RoundPopupsPlaceholder() const override { return Place; }
    Handle<RectTransform> RoundStartCountdownPlaceholder() const override { return Place; }
    Handle<RectTransform> ConnectionBannerPlaceholder() const override { return Place; }
    Handle<RectTransform> SettingsPanelPlaceholder() const override { return Place; }
    Handle<BingoCards::IBingoCardsLayoutView> CardsLayout() const override { return Layout; }
    void SetCardsLayout(Handle<BingoCards::IBingoCardsLayoutView> cardsLayout) override {
        Layout = std::move(cardsLayout);
    }
    // The class has no setter for this one, so a test assigns Top directly.
    Handle<IRoundTopPanelView> TopPanel() const override { return Top; }
    Handle<IRoomBackgroundView> BackgroundView() const override { return Background; }
    void SetBackgroundView(Handle<IRoomBackgroundView> background) override { Background = std::move(background); }
    Handle<Core::ScreenConstructAnimator> ScreenConstructAnimator() const override { return Animator; }
    // Returned by reference, so callers work with the property itself and not with a copy of its
    // value.
    ReactiveProperty<bool>& IsBottomPanelVisible() override { return HasPanel; }
    // Changes only the property; the transform in Panel is neither hidden nor resized.
    void ToggleBottomPanelVisibility(bool isVisible) override { HasPanel.SetValue(isVisible); }

    Handle<RectTransform> Cards;
    Handle<RectTransform> Panel;
    Handle<RectTransform> Place;  // where all other widgets of the room go
    Handle<RectTransform> ChestOrigin;
    Handle<BingoCards::IBingoCardsLayoutView> Layout;
    Handle<IRoundTopPanelView> Top;
    Handle<IRoomBackgroundView> Background;
    Handle<Core::ScreenConstructAnimator> Animator;
    // The panel counts as visible from the start, even if Panel is empty.
    ReactiveProperty<bool> HasPanel{true};
};

}  // namespace Kavo::Bingo::Room
