#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Core {

// Taps, up and to the left, where it stands when it is shown. Where the hand would reach over the right edge, it is
// mirrored, and taps to the right. Where it would reach below the screen, it lies level.
class FingerPointerView : public Component {
public:
    static constexpr double FadeInDuration = 0.2;
    static constexpr double FadeOutDuration = 0.15;

    float HandReach = 0;  // from the fingertip to the far end of the hand, sideways and down

    // In the parent's units.
    void PlaceAt(Vector2 point, const Rect& screen);
    void Show();
    Task<> ShowAsync(CancellationToken token);
    void Hide();
    // Cancelled, it stays as far as it has faded.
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
