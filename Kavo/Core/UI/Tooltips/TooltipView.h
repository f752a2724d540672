#pragma once

#include "Engine/Animation/Tween.h"

#include "Kavo/Core/UI/Tooltips/ITooltipView.h"

namespace Kavo::Core {

// Pops its body in, and out again after a while or at the player's next press, wherever that is. A press that hides it
// can't show it again, so its own help button closes it. While it is seen, showing is refused. A
// TooltipAlignmentHelper beside it places the body.
class TooltipView : public Component, public ITooltipView {
public:
    Handle<RectTransform> Body;
    float ShowDuration = 0.5f;
    float HideDuration = 0.5f;
    float AutoHideDelay = 2;  // from showing, in scaled time
    bool IsSkippable = true;  // by a press

    void Show() { Show(AutoHideDelay); }
    // A call that is refused calls nothing, and drops the `onClose` of the earlier one.
    void Show(float autoHideDelay, const std::function<void()>& onOpen = {}, std::function<void()> onClose = {});
    // If `onClose` is given, that of Show() is not called.
    void Hide(const std::function<void()>& onClose = {});

    Task<> ShowAsync(CancellationToken token = {}) override;
    Task<> ShowAndWaitUntilHiddenAsync(CancellationToken token = {}, std::function<void()> onOpen = {},
                                       std::function<void()> onClose = {}) override;
    Task<> ShowAndWaitUntilHiddenAsync(float autoHideDelay, CancellationToken token = {},
                                       std::function<void()> onOpen = {}, std::function<void()> onClose = {});
    Task<> HideAsync(CancellationToken token = {}) override;

    void OnCreated() override;
    void Update() override;
    void LateUpdate() override;

private:
    enum class Phase : std::uint8_t { Hidden, Shown, Hiding };

    CancellationToken Linked(const CancellationToken& token);
    void OnHidden();

    Phase _phase = Phase::Hidden;
    std::optional<std::uint64_t> _hiddenInFrame;
    bool _isShownByPress = false;   // which began in this frame
    bool _isHiddenByPress = false;  // which still lasts
    std::function<void()> _onClose;
    Tween _animation;
    Tween _autoHide;
    Event<> _hidden;

    BOOST_DESCRIBE_CLASS(TooltipView, (Component), (Body, ShowDuration, HideDuration, AutoHideDelay, IsSkippable), (),
                         ())
};

}  // namespace Kavo::Core
