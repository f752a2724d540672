/*
 * Declares the widget that shows the called ball, the time to the next one and the countdown at
 * the end of the round. Callers await the show and hide calls, which finish with their animation,
 * while the other calls take effect at once. The layout fields come from outside, and the slots
 * are measured from them when the component is created.
 */
#pragma once

#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Shape.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallCallerView.h"
#include "Kavo/Core/UI/Progress/RadialProgressBarView.h"

namespace Kavo::Bingo::BallCaller {

class BallCallerView : public Component, public IBallCallerView {
public:
    // Extra travel beyond the height of the ball. The countdown uses 0 instead.
    static constexpr float VerticalSlideDistanceMargin = 4;

    Task<> ShowBallAsync(int number, std::string letter, float duration, CancellationToken token) override;
    Task<> HideBallAsync(float duration, CancellationToken token) override;
    void SetBall(int number, const std::string& letter) override;
    void UpdateTimer(float progress) override;
    Task<> ShowGracePeriodAsync(float duration, CancellationToken token) override;
    void SetGracePeriodCountdownText(int seconds) override;
    void UpdateGracePeriodCountdown(float progress) override { _lastDaubsProgressBar->SetProgress(progress); }
    void SetGracePeriodFillTipActive(bool isActive) override { SetTip(_lastDaubsFillTip, isActive); }
    void SetFillTipActive(bool isActive) override { SetTip(_fillTip, isActive); }
    void SetProgressBarVisible(bool isVisible) override;

    void OnCreated() override;

private:
    // The ball or the countdown, and the place into which it falls from above.
    struct Slot {
        Handle<RectTransform> Rect;
        // Read once in OnCreated, before anything moves. Read later, it could be a point in the
        // middle of an animation.
        Vector2 Place;
        float Distance = 0;
    };

    Task<> FallInAsync(const Slot& slot, float duration, CancellationToken token);
    void Draw(int number, const std::string& letter);
    static void SetTip(const Handle<Particles>& tip, bool isActive);

    Handle<Shape> _ball;
    Handle<Label> _letter;
    Handle<Label> _number;
    Handle<RadialProgressBarView> _progressBar;
    Handle<RadialProgressBarView> _lastDaubsProgressBar;
    Handle<Particles> _fillTip;
    Handle<Particles> _lastDaubsFillTip;
    Handle<SceneObject> _gracePeriod;
    Handle<Label> _gracePeriodCountdown;
    // How far a falling object overshoots below its place.
    float _ballSettleBumpHeight = 6;
    // How far the ball rises before it drops out.
    float _ballExitAnticipationHeight = 10;

    Slot _ballSlot;
    Slot _gracePeriodSlot;
    Colour _countdownColour;
    // Shared by ball and countdown, so only one of them moves at a time.
    Tween _motion;
    // Negative until the first UpdateTimer, which therefore shows no tip.
    float _shownProgress = -1;

    // Lists the fields that reflection can see by name. Those set by the code itself, from
    // _ballSlot on, are left out.
    BOOST_DESCRIBE_CLASS(BallCallerView, (Component), (), (),
                         (_ball, _letter, _number, _progressBar, _lastDaubsProgressBar, _fillTip, _lastDaubsFillTip,
                          _gracePeriod, _gracePeriodCountdown, _ballSettleBumpHeight, _ballExitAnticipationHeight))
};

}  // namespace Kavo::Bingo::BallCaller
