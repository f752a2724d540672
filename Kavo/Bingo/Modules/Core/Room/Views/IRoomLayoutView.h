#pragma once

#include "Engine/Scene/Transform.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoundTopPanelView.h"

namespace Kavo::Core {
class ScreenConstructAnimator;
}

namespace Kavo::Bingo::BingoCards {
class IBingoCardsLayoutView;
}

namespace Kavo::Bingo::Room {

class IRoomBackgroundView {
public:
    virtual ~IRoomBackgroundView() = default;
    virtual Task<> PlayBingoReactAnimation(CancellationToken token) = 0;
    virtual void SetActive(bool isActive) = 0;
};

// The places of the room's screen into which its modules put their widgets.
class IRoomLayoutView {
public:
    virtual ~IRoomLayoutView() = default;
    // What the background has to cover.
    virtual Handle<RectTransform> BackgroundSizeProvider() const = 0;
    // The region of the cards.
    virtual Handle<RectTransform> CardsSizeProvider() const = 0;
    virtual Handle<RectTransform> RoundChestPlaceholder() const = 0;
    // Where rewards fly into the chest; empty while there is none.
    virtual Handle<RectTransform> RoundChestRewardsOrigin() const = 0;
    virtual void SetRoundChestRewardsOrigin(Handle<RectTransform> origin) = 0;
    virtual Handle<RectTransform> BottomPanelPlaceholder() const = 0;
    virtual Handle<RectTransform> RoundPopupsPlaceholder() const = 0;
    virtual Handle<RectTransform> RoundStartCountdownPlaceholder() const = 0;
    virtual Handle<RectTransform> ConnectionBannerPlaceholder() const = 0;
    virtual Handle<RectTransform> SettingsPanelPlaceholder() const = 0;
    // Empty until the cards are there.
    virtual Handle<BingoCards::IBingoCardsLayoutView> CardsLayout() const = 0;
    virtual void SetCardsLayout(Handle<BingoCards::IBingoCardsLayoutView> cardsLayout) = 0;
    virtual Handle<IRoundTopPanelView> TopPanel() const = 0;
    virtual Handle<IRoomBackgroundView> BackgroundView() const = 0;
    virtual void SetBackgroundView(Handle<IRoomBackgroundView> background) = 0;
    virtual Handle<Core::ScreenConstructAnimator> ScreenConstructAnimator() const = 0;
    // While the bottom panel is hidden, the cards may take its place. Only ToggleBottomPanelVisibility() changes the
    // value, and notifies nobody if it stays the same.
    virtual IReadonlyReactiveProperty<bool>& IsBottomPanelVisible() = 0;
    virtual void ToggleBottomPanelVisibility(bool isVisible) = 0;
};

}  // namespace Kavo::Bingo::Room
