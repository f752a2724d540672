/*
 * Runs one row of the friends list: which of its six buttons show, and the short tweens that swap
 * the dots and the delete button. Every change of buttons goes through SetButtons, which first
 * ends the running countdown and tween so that neither can act on the new buttons. Taps arrive in
 * OnClicked, which handles the dots itself and passes the rest on through Clicked. While
 * _hidingDelete is set, a countdown is on its way to bring the dots back.
 */
#include "Kavo/Features/Friends/Views/FriendItemView.h"

#include "Engine/UI/Screen.h"
#include "Kavo/Core/UI/Animation/LayoutItemRemovalTweens.h"
#include "Kavo/Features/Friends/Views/TapCover.h"

namespace Kavo::Features::Friends {

COMPONENT(FriendItemView);

std::array<Handle<Button>, 6> FriendItemView::Buttons() const {
    return {_addButton, _acceptButton, _rejectButton, _cancelRequestButton, _dotsButton, _deleteButton};
}

SceneObject& FriendItemView::GroupOf(RowButton button) const {
    return *Buttons().at(static_cast<std::size_t>(button))->Owner().Parent();
}

void FriendItemView::OnCreated() {
    Component::OnCreated();
    for (const auto button : Enums::All<RowButton>()) {
        _clicks.push_back(
            Buttons().at(static_cast<std::size_t>(button))->Clicked.Subscribe(this, [button](FriendItemView* self) {
                self->OnClicked(button);
            }));
    }
}

void FriendItemView::OnDisabled() {
    StopHidingDelete();
    Component::OnDisabled();
}

void FriendItemView::SetName(const std::string& name) {
    _nameText->SetName(name);
}

void FriendItemView::SetOnline(bool isOnline) {
    _onlineIndicator->SetActive(isOnline);
    _offlineIndicator->SetActive(!isOnline);
}

void FriendItemView::SetContentVisible(bool isVisible) {
    _contentGroup->Alpha = isVisible ? 1 : 0;
    _contentGroup->Interactable = isVisible;
    _contentGroup->BlocksRaycasts = isVisible;
}

void FriendItemView::SetButtons(std::initializer_list<RowButton> shown) {
    const auto isShown = [&](RowButton button) { return std::ranges::find(shown, button) != shown.end(); };
    StopHidingDelete();
    _swap.Kill();
    _saturationGroup->SetSaturation(isShown(RowButton::CancelRequest) ? _pendingSaturation : 1);
    for (const auto button : Enums::All<RowButton>()) {
        // A swap may have been killed halfway or have left its group at 0, so each group goes back
        // to full size.
        GroupOf(button).OwnTransform().SetLocalScale(1);
        GroupOf(button).SetActive(isShown(button));
    }
}

void FriendItemView::SetInteractable(bool isInteractable) {
    for (const auto& button : Buttons()) {
        button->Interactable = isInteractable;
    }
    // OnDisabled and a tap on Delete both end the countdown but leave the button in place. It
    // starts again here, and one that is still running isn't restarted.
    if (isInteractable && GroupOf(RowButton::Delete).IsActiveInHierarchy() && !_hidingDelete) {
        StartHidingDelete();
    }
}

void FriendItemView::OnClicked(RowButton button) {
    // Rows move and buttons change at once, and the second tap of a double tap must not do anything to whoever comes to
    // stand there.
    CoverAgainstTaps(_contentGroup->OwnTransform());
    if (button == RowButton::Dots) {
        ShowDeleteButton();
        return;
    }
    if (button == RowButton::Delete) {
        // Without this, the dots could replace the button while the click is being handled. The
        // tap may also land while the button still grows or shrinks, so it is put at full size.
        StopHidingDelete();
        _swap.Kill();
        GroupOf(button).OwnTransform().SetLocalScale(1);
    }
    Clicked.Raise(this, button);
}

void FriendItemView::ShowDeleteButton() {
    // This must come before StartHidingDelete, because SetButtons would stop the new countdown.
    SetButtons({RowButton::Delete});
    StartHidingDelete();
    Forget(SwapInAsync(RowButton::Delete, 0, 1, Ease::OutBack, {}));
}

void FriendItemView::StartHidingDelete() {
    _hidingDelete = CancellationSource(LifetimeToken());
    Forget(HideDeleteButtonAsync(_hidingDelete->Token()));
}

void FriendItemView::StopHidingDelete() {
    // The field is emptied before the cancel, so code that runs inside Cancel finds no countdown,
    // and a second call does nothing.
    if (auto hiding = std::exchange(_hidingDelete, std::nullopt)) {
        hiding->Cancel();
    }
}

Task<> FriendItemView::HideDeleteButtonAsync(CancellationToken token) {
    const auto& pointers = Screen::Current().Pointers();
    // With the default 3 seconds at a steady 60 frames a second this loop runs about 180 times.
    // Once half a second has passed, a press beside the button ends it early, while a press on the
    // button doesn't.
    for (float seen = 0; seen < _deleteVisibleSeconds; seen += FrameClockOfProcess().UnscaledDelta()) {
        co_await NextFrame(token);
        // The tap on the dots, and a second one right after it, must not count as a press beside the button.
        if (seen > TapCoverSeconds && pointers.PressBegan() && !pointers.IsPressed(_deleteButton->Owner())) {
            break;
        }
    }
    co_await SwapInAsync(RowButton::Delete, 1, 0, Ease::InBack, token);
    ShowDotsButton();
    // ShowDotsButton has just cancelled this method's own token through StopHidingDelete, so the
    // last tween is given an empty one.
    co_await SwapInAsync(RowButton::Dots, 0, 1, Ease::OutBack, {});
}

Task<> FriendItemView::SwapInAsync(RowButton button, float from, float to, Ease ease, CancellationToken token) {
    _swap.Kill();
    auto& group = GroupOf(button).OwnTransform();
    group.SetLocalScale(from);
    _swap = Tween::Scale(&group, to, _buttonSwapDuration).Eased(ease).LinkTo(this);
    return _swap.Watch(std::move(token));
}

Task<> FriendItemView::SwipeAwayAsync(CancellationToken token) {
    _swipe.Kill();
    _swipe = LayoutItemRemovalTweens::SwipeAway(&OwnTransform(), _contentGroup);
    return _swipe.Watch(std::move(token));
}

}  // namespace Kavo::Features::Friends
