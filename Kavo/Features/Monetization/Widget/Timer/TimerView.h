#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/UI/IView.h"

namespace Kavo::Features::Monetization {

// The time that is left, in digits that don't shake. It can pulse in red when there is little.
class TimerView : public Component, public virtual IView {
public:
    static constexpr double UrgentColorTweenDurationSeconds = 0.5;
    static constexpr float MonospaceDigitWidthEm = 0.62f;

    // The object that SetVisible() switches, for example one that has a clock beside the time. If it is empty, that is
    // this view's own object.
    Handle<SceneObject> Group;
    bool ForceMonospace = true;
    bool UsePixelMonospace = false;
    float MonospaceCharWidth = MonospaceDigitWidthEm;  // of a digit, as a share of the text's size, or in canvas units

    void SetVisible(bool isVisible);
    void SetTime(const std::string& text);
    void SetUrgent(bool isUrgent);
    void StopUrgentColorTween() { SetUrgent(false); }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void StartPulse();
    void StopPulse();

    Handle<Label> _timerText;
    bool _isUrgent = false;
    Tween _urgentColorTween;
    std::optional<Colour> _calmColour;  // the text's own colour, while it pulses

    BOOST_DESCRIBE_CLASS(TimerView, (Component), (Group, ForceMonospace, UsePixelMonospace, MonospaceCharWidth), (),
                         (_timerText))
};

}  // namespace Kavo::Features::Monetization
