#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Shape.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"

namespace App {

// What lies around the cards of the Cards scene, in place of a room's screen.
class CardsTable : public Component, public Bingo::Room::IRoomLayoutView {
public:
    Handle<RectTransform> CardsSizeProvider() const override { return _cardsSizeProvider; }
    Handle<RectTransform> BottomPanelPlaceholder() const override { return _bottomPanelPlaceholder; }
    ReactiveProperty<bool>& IsBottomPanelVisible() override { return _isBottomPanelVisible; }
    Handle<Bingo::BingoCards::IBingoCardsLayoutView> CardsLayout() const override { return _cardsLayout; }
    void SetCardsLayout(Handle<Bingo::BingoCards::IBingoCardsLayoutView> cardsLayout) override {
        _cardsLayout = std::move(cardsLayout);
    }
    Handle<RectTransform> RoundChestRewardsOrigin() const override { return _chest; }
    Handle<Bingo::Room::IRoomBackgroundView> BackgroundView() const override { return nullptr; }

    Event<>& DealTwo() { return _dealTwo->Clicked; }
    Event<>& DealFour() { return _dealFour->Clicked; }
    void ShowBall(int number);
    void HideBall() { _ball->Owner().SetActive(false); }
    void ShowClaims(int count) { _claims->Text = std::to_string(count); }

private:
    Handle<RectTransform> _cardsSizeProvider;
    Handle<RectTransform> _bottomPanelPlaceholder;
    Handle<RectTransform> _chest;
    Handle<Shape> _ball;
    Handle<Label> _letter;
    Handle<Label> _number;
    Handle<Label> _claims;
    Handle<Button> _dealTwo;
    Handle<Button> _dealFour;
    Handle<Bingo::BingoCards::IBingoCardsLayoutView> _cardsLayout;
    ReactiveProperty<bool> _isBottomPanelVisible{true};

    BOOST_DESCRIBE_CLASS(CardsTable, (Component), (), (),
                         (_cardsSizeProvider, _bottomPanelPlaceholder, _chest, _ball, _letter, _number, _claims,
                          _dealTwo, _dealFour))
};

}  // namespace App
