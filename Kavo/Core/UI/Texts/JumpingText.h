#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"

namespace Kavo::Core {

// A counter whose label, the one beside it, hops when its value changes.
class JumpingText : public Component {
public:
    Curve CurveUp{{{0, 0, 0, 4}, {0.5f, 1, 0, 0}, {1, 0, -4, 0}}};
    float Height = 20;
    float Duration = 0.25f;
    float MinDelayForActivation = 0.3f;  // what comes sooner is shown without a hop
    // Digits of one width, in canvas units or as a share of the text's size.
    bool ForceMonospace = false;
    bool UsePixelMonospace = false;
    float MonospaceCharWidth = 0.55f;

    void SetCount(int value);
    void SetText(std::string text);
    Handle<Label> GetText() const { return Get<Label>(); }

private:
    void Jump();

    Tween _jump;
    std::optional<double> _lastPlayTime;

    BOOST_DESCRIBE_CLASS(JumpingText, (Component),
                         (CurveUp, Height, Duration, MinDelayForActivation, ForceMonospace, UsePixelMonospace,
                          MonospaceCharWidth),
                         (), ())
};

}  // namespace Kavo::Core
