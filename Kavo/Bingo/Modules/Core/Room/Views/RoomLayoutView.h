/*
 * Holds the places and shared views of the room's screen and hands them out through
 * IRoomLayoutView. Most of its handles are described to Boost.Describe and have no setter here.
 * The chest's rewards origin, the cards' layout and the background come later through setters, so
 * their getters return whatever was set last. The bottom panel's visibility is a reactive property
 * that callers read through a read-only interface and change through the toggle.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Bingo::Room {

class RoomLayoutView : public Component, public IRoomLayoutView {
public:
    Handle<RectTransform> BackgroundSizeProvider() const override { return _backgroundSizeProvider; }
    Handle<RectTransform> CardsSizeProvider() const override { return _cardsSizeProvider; }
    Handle<RectTransform> RoundChestPlaceholder() const override { return _roundChestPlaceholder; }
    Handle<RectTransform> RoundChestRewardsOrigin() const override { return _chestRewardsOrigin; }
    // Nothing is checked here, so passing an empty handle takes the origin away again.
    void SetRoundChestRewardsOrigin(Handle<RectTransform> origin) override { _chestRewardsOrigin = std::move(origin); }
    Handle<RectTransform> BottomPanelPlaceholder() const override { return _bottomPanelPlaceholder; }
    Handle<RectTransform> RoundPopupsPlaceholder() const override { return _roundPopupsPlaceholder; }
    Handle<RectTransform> RoundStartCountdownPlaceholder() const override { return _roundStartCountdownPlaceholder; }
    Handle<RectTransform> ConnectionBannerPlaceholder() const override { return _connectionBannerPlaceholder; }
    Handle<RectTransform> SettingsPanelPlaceholder() const override { return _settingsPanelPlaceholder; }
    Handle<BingoCards::IBingoCardsLayoutView> CardsLayout() const override { return _cardsLayout; }
    void SetCardsLayout(Handle<BingoCards::IBingoCardsLayoutView> cardsLayout) override {
        _cardsLayout = std::move(cardsLayout);
    }
    Handle<IRoundTopPanelView> TopPanel() const override { return _topPanel; }
    Handle<IRoomBackgroundView> BackgroundView() const override { return _background; }
    void SetBackgroundView(Handle<IRoomBackgroundView> background) override { _background = std::move(background); }
    Handle<Core::ScreenConstructAnimator> ScreenConstructAnimator() const override { return _screenConstructAnimator; }
    // Refers to the view's own member, so the reference must not outlive the view.
    IReadonlyReactiveProperty<bool>& IsBottomPanelVisible() override { return _isBottomPanelVisible; }
    // Sets the given value rather than flipping the current one. Starting from false, the calls
    // true, true, false reach SetValue() twice, because the second call stops at the comparison.
    void ToggleBottomPanelVisibility(bool isVisible) override {
        if (_isBottomPanelVisible.Value() != isVisible) {
            _isBottomPanelVisible.SetValue(isVisible);
        }
    }

private:
    Handle<RectTransform> _backgroundSizeProvider;
    Handle<RectTransform> _cardsSizeProvider;
    Handle<RectTransform> _roundChestPlaceholder;
    Handle<RectTransform> _bottomPanelPlaceholder;
    Handle<RectTransform> _roundPopupsPlaceholder;
    Handle<RectTransform> _roundStartCountdownPlaceholder;
    Handle<RectTransform> _connectionBannerPlaceholder;
    Handle<RectTransform> _settingsPanelPlaceholder;
    Handle<IRoundTopPanelView> _topPanel;
    Handle<Core::ScreenConstructAnimator> _screenConstructAnimator;
    // The fields from here on change while the room is in use and are not in the described list
    // below.
    Handle<RectTransform> _chestRewardsOrigin;
    Handle<BingoCards::IBingoCardsLayoutView> _cardsLayout;
    Handle<IRoomBackgroundView> _background;
    ReactiveProperty<bool> _isBottomPanelVisible;

    // A new handle that is to be reached by reflection, like the ones listed, has to be added here
    // as well as declared above.
    BOOST_DESCRIBE_CLASS(RoomLayoutView, (Component), (), (),
                         (_backgroundSizeProvider, _cardsSizeProvider, _roundChestPlaceholder, _bottomPanelPlaceholder,
                          _roundPopupsPlaceholder, _roundStartCountdownPlaceholder, _connectionBannerPlaceholder,
                          _settingsPanelPlaceholder, _topPanel, _screenConstructAnimator))
};

}  // namespace Kavo::Bingo::Room
