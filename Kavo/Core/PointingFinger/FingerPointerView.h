#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Core {

// Taps, up and to the left, where it stands when it is shown.
class FingerPointerView : public Component {
public:
    static constexpr double FadeInDuration = 0.2;
    static constexpr double FadeOutDuration = 0.15;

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
    Tween _fade;
    Tween _tapping;

    BOOST_DESCRIBE_CLASS(FingerPointerView, (Component), (), (), (_canvasGroup))
};

}  // namespace Kavo::Core
