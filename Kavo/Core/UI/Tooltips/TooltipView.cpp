/*
 * Show and Hide change the phase and start a scale animation; OnHidden, called when hiding is
 * complete, ends the round and raises the event that waiting tasks await. A second tween calls
 * Hide after the delay. Update turns a new press into a Hide, and LateUpdate clears the press
 * flags after it, so the order within a frame matters.
 */
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

#include "Engine/UI/Layout.h"
#include "Engine/UI/Screen.h"

#include "Kavo/Core/UI/Tooltips/TooltipAlignmentHelper.h"

namespace Kavo::Core {

COMPONENT(TooltipView);

void TooltipView::OnCreated() {
    Component::OnCreated();
    // If Show came before this, the body must stay as it is.
    if (_phase == Phase::Hidden) {
        Body->SetLocalScale(0);
        Body->Owner().SetActive(false);
    }
}

void TooltipView::Show(float autoHideDelay, const std::function<void()>& onOpen, std::function<void()> onClose) {
    if (_isHiddenByPress || _phase != Phase::Hidden || _hiddenInFrame == FrameClockOfProcess().FrameNumber()) {
        _onClose = nullptr;
        return;
    }
    _phase = Phase::Shown;
    // Update may still run in this frame and would take the press that opened the tooltip for one
    // that closes it.
    _isShownByPress = Screen::Current().Pointers().PressBegan();
    // The body is measured at its full size.
    Body->Owner().SetActive(true);
    Body->SetLocalScale(1);
    RebuildLayout(*Body);
    if (auto alignment = Get<TooltipAlignmentHelper>()) {
        alignment->RefreshAlignment();
    }
    _animation.Kill();
    _animation = Tween::Scale(Body, 1, ShowDuration).From(0).Eased(Ease::OutBack).LinkTo(this);
    if (onOpen) {
        onOpen();
    }
    _onClose = std::move(onClose);
    _autoHide.Kill();
    _autoHide = Sequence().Interval(autoHideDelay).Call(this, [](TooltipView* self) { self->Hide(); }).LinkTo(this);
}

void TooltipView::Hide(const std::function<void()>& onClose) {
    // A tooltip that is not seen stays Hidden, so that it can be shown again at once.
    if (_phase == Phase::Shown) {
        _phase = Phase::Hiding;
    }
    _autoHide.Kill();
    _animation.Kill();
    // Starts even if the tooltip is hidden already, and HideAsync watches it to its end.
    _animation =
        Tween::Scale(Body, 0, HideDuration).Eased(Ease::InBack).LinkTo(this).OnComplete(this, &TooltipView::OnHidden);
    // Taken out before the call, so a repeated Hide doesn't call it again.
    auto stored = std::exchange(_onClose, nullptr);
    if (const auto& call = onClose ? onClose : stored) {
        call();
    }
}

void TooltipView::OnHidden() {
    _phase = Phase::Hidden;
    _hiddenInFrame = FrameClockOfProcess().FrameNumber();
    Body->Owner().SetActive(false);
    // Raised last, so that those who wait find the tooltip hidden.
    _hidden.Raise();
}

Task<> TooltipView::ShowAsync(CancellationToken token) {
    Show();
    return _animation.Watch(Linked(token));
}

Task<> TooltipView::ShowAndWaitUntilHiddenAsync(CancellationToken token, std::function<void()> onOpen,
                                                std::function<void()> onClose) {
    return ShowAndWaitUntilHiddenAsync(AutoHideDelay, std::move(token), std::move(onOpen), std::move(onClose));
}

Task<> TooltipView::ShowAndWaitUntilHiddenAsync(float autoHideDelay, CancellationToken token,
                                                std::function<void()> onOpen, std::function<void()> onClose) {
    Show(autoHideDelay, onOpen, std::move(onClose));
    // Hidden here means that Show was refused and no end would follow. If it was refused because
    // the tooltip is seen, the task waits for that one to go.
    return _phase == Phase::Hidden ? ReadyTask() : WaitForNext(_hidden, nullptr, Linked(token));
}

Task<> TooltipView::HideAsync(CancellationToken token) {
    Hide();
    return _animation.Watch(Linked(token));
}

CancellationToken TooltipView::Linked(const CancellationToken& token) {
    return CancellationSource(token, LifetimeToken()).Token();
}

void TooltipView::Update() {
    if (IsSkippable && _phase == Phase::Shown && !_isShownByPress && Screen::Current().Pointers().PressBegan()) {
        _isHiddenByPress = true;
        Hide();
    }
}

void TooltipView::LateUpdate() {
    _isShownByPress = false;
    // The block lasts until every pointer is gone, past the release that would click the help
    // button.
    if (Screen::Current().Pointers().Pointers().empty()) {
        _isHiddenByPress = false;
    }
}

}  // namespace Kavo::Core
