/*
 * Gives the deal the places where cards, bottom panel and chest go, and shows what the deal
 * reports: the current ball and the number of claims. The scene listens to the two buttons and
 * starts the deals; the table itself decides nothing.
 */
#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Shape.h"

namespace App {

// What lies around the cards of the Cards scene, in place of a room's screen.
class CardsTable : public Component {
public:
    Handle<RectTransform> Cards() const { return _cardsSizeProvider; }
    Handle<RectTransform> BottomPanel() const { return _bottomPanelPlaceholder; }
    Handle<RectTransform> Chest() const { return _chest; }

    // Hands out the button's own event, so a subscription stays with the button.
    Event<>& DealTwo() { return _dealTwo->Clicked; }
    Event<>& DealFour() { return _dealFour->Clicked; }
    void ShowBall(int number);
    void HideBall() { _ball->Owner().SetActive(false); }
    // Takes the total, not an increase; the caller does the adding.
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

    BOOST_DESCRIBE_CLASS(CardsTable, (Component), (), (),
                         (_cardsSizeProvider, _bottomPanelPlaceholder, _chest, _ball, _letter, _number, _claims,
                          _dealTwo, _dealFour))
};

}  // namespace App
