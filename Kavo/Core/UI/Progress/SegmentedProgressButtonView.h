#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"

#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Core {

// The lock on a segment. Tapped while it is locked, it explains how to open it.
class SegmentedProgressButtonView : public Component {
public:
    void SetActive() { Owner().SetActive(true); }
    void SetLocked(bool isLocked);
    void SetTooltip(std::string text) { _tooltipText->Text = std::move(text); }
    // Only plays the animation, and leaves the lock as it is. Cancelling ends the wait quietly.
    Task<> PlayUnlockAnimAsync(CancellationToken token = {}) {
        return _animation->PlayAsync("Unlock", std::move(token));
    }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnClicked();

    Handle<Button> _button;
    Handle<SceneObject> _lockImage;
    Handle<ClipPlayer> _animation;
    Handle<TooltipView> _tooltip;
    Handle<Label> _tooltipText;
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(SegmentedProgressButtonView, (Component), (), (),
                         (_button, _lockImage, _animation, _tooltip, _tooltipText))
};

}  // namespace Kavo::Core
