#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Core {

// The hand that taps, up and to the left, at the place where it is shown. Where it would reach over the right edge, it
// is mirrored, and taps to the right. Where it would reach below the screen, it lies level.
class FingerPointerView : public Component {
public:
    static constexpr double FadeInDuration = 0.2;
    static constexpr double FadeOutDuration = 0.15;

    float HandReach = 0;  // from the fingertip to the far end of the hand, sideways and down

    // `point` and `screen` are in the parent's units.
    void PlaceAt(Vector2 point, const Rect& screen);
    void Show();
    Task<> ShowAsync(CancellationToken token);
    void Hide();
    // If this is cancelled, the hand stays as far as it has faded.
    Task<> HideAsync(CancellationToken token);

    void OnCreated() override;

private:
    void Stop();
    void Tap();

    Handle<CanvasGroup> _canvasGroup;
    Vector2 _direction;
    Tween _fade;
    Tween _tapping;

    BOOST_DESCRIBE_CLASS(FingerPointerView, (Component), (HandReach), (), (_canvasGroup))
};

}  // namespace Kavo::Core
