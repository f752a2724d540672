#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"

namespace Kavo::Bingo::Room {

class IRoomBackgroundView {
public:
    virtual ~IRoomBackgroundView() = default;
    virtual Task<> PlayBingoReactAnimation(CancellationToken token) = 0;
};

// The places of the room's screen into which its modules put their widgets.
class IRoomLayoutView {
public:
    virtual ~IRoomLayoutView() = default;
    // The region of the cards.
    virtual Handle<RectTransform> CardsSizeProvider() const = 0;
    virtual Handle<RectTransform> BottomPanelPlaceholder() const = 0;
    virtual ReactiveProperty<bool>& IsBottomPanelVisible() = 0;
    virtual Handle<BingoCards::IBingoCardsLayoutView> CardsLayout() const = 0;
    virtual void SetCardsLayout(Handle<BingoCards::IBingoCardsLayoutView> cardsLayout) = 0;
    // Where rewards fly into the chest; empty while there is none.
    virtual Handle<RectTransform> RoundChestRewardsOrigin() const = 0;
    virtual Handle<IRoomBackgroundView> BackgroundView() const = 0;
};

}  // namespace Kavo::Bingo::Room
