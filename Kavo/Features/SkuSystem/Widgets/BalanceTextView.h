#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"

namespace Kavo::Features::SkuSystem {

// A balance that counts to its next value, and shakes in red when there is too little of it.
class BalanceTextView : public Component {
public:
    Colour ErrorColour{0.9f, 0.2f, 0.2f, 1};
    double CounterAnimationDuration = 0.2;
    Ease CounterAnimationEase = Ease::Linear;
    float PunchStrength = 10;
    int PunchVibrato = 10;
    double PunchDuration = 0.5;

    void SetBalance(int balance);
    // Doesn't count while the text is hidden, but changes at once.
    void SetBalanceAnimated(int balance);
    void ShowUnsuccessfulSpend();

    void OnCreated() override;

private:
    void Show(int balance);

    Handle<Label> _balanceText;
    int _displayedBalance = 0;
    Colour _initialColour;
    Tween _counting;
    Tween _shaking;

    BOOST_DESCRIBE_CLASS(BalanceTextView, (Component),
                         (ErrorColour, CounterAnimationDuration, CounterAnimationEase, PunchStrength, PunchVibrato,
                          PunchDuration),
                         (), (_balanceText))
};

}  // namespace Kavo::Features::SkuSystem
