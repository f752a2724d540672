/*
 * The view writes the time into its label and runs the red pulse. _isUrgent holds what was asked
 * for, while the tween exists only when the view is also enabled, so SetUrgent() and the enable
 * callbacks both start and stop it.
 */
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"

#include "Kavo/Core/Utility/DigitWidth.h"

namespace Kavo::Features::Monetization {

COMPONENT(TimerView);

void TimerView::SetVisible(bool isVisible) {
    (Group ? *Group : Owner()).SetActive(isVisible);
}

void TimerView::SetTime(const std::string& text) {
    _timerText->Text =
        ForceMonospace ? WithEvenDigits(text, MonospaceCharWidth, UsePixelMonospace ? "px" : "em") : text;
}

void TimerView::SetUrgent(bool isUrgent) {
    // A repeated call must not start a second tween, which would also save a half red colour as
    // the calm one.
    if (std::exchange(_isUrgent, isUrgent) == isUrgent) {
        return;
    }
    if (!isUrgent) {
        StopPulse();
    } else if (IsActiveAndEnabled()) {
        StartPulse();
    }
}

// Pulses only while it is enabled: otherwise the screen would be drawn for nothing.
void TimerView::OnEnabled() {
    Component::OnEnabled();
    if (_isUrgent) {
        StartPulse();
    }
}

void TimerView::OnDisabled() {
    StopPulse();
    Component::OnDisabled();
}

void TimerView::StartPulse() {
    // Saved before the tween starts to change it. The text is red after 0.5 seconds and back after
    // 1.
    _calmColour = _timerText->Colour;
    _urgentColorTween = Tween::Colour(_timerText, {1, 0, 0, 1}, UrgentColorTweenDurationSeconds)
                            .Eased(Ease::InOutSine)
                            .Loops(Tween::Forever, Tween::Yoyo)
                            .Unscaled();
}

void TimerView::StopPulse() {
    _urgentColorTween.Kill();
    // Empty if no pulse was running. Emptying it here keeps a second stop from overwriting a
    // colour set since.
    if (_calmColour && _timerText) {
        _timerText->Colour = *std::exchange(_calmColour, {});
    }
}

}  // namespace Kavo::Features::Monetization
