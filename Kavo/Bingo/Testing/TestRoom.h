#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"

namespace Kavo::Bingo::BingoCards {

// A room whose cards may take all above its bottom panel.
class TestRoom final : public Object, public Room::IRoomLayoutView {
public:
    Handle<RectTransform> CardsSizeProvider() const override { return Cards; }
    Handle<RectTransform> BottomPanelPlaceholder() const override { return Panel; }
    ReactiveProperty<bool>& IsBottomPanelVisible() override { return HasPanel; }
    Handle<IBingoCardsLayoutView> CardsLayout() const override { return nullptr; }
    void SetCardsLayout(Handle<IBingoCardsLayoutView>) override {}
    Handle<RectTransform> RoundChestRewardsOrigin() const override { return nullptr; }
    Handle<Room::IRoomBackgroundView> BackgroundView() const override { return nullptr; }

    Handle<RectTransform> Cards;
    Handle<RectTransform> Panel;
    ReactiveProperty<bool> HasPanel{true};
};

}  // namespace Kavo::Bingo::BingoCards
