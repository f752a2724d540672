/*
 * Plays the tooltip about joined friends as one sequence: fill it with the old progress, show it,
 * move the bar to the new progress, hide it. Init() has to come before the animation, because it
 * sets the total that each drawn step divides by.
 */
#include "Kavo/Features/InviteFriends/Views/InviteFriendsWidgetView.h"

#include "Engine/Localization/Localization.h"

namespace Kavo::Features::InviteFriends {

COMPONENT(InviteFriendsTooltipView);
COMPONENT(InviteFriendsWidgetView);

void InviteFriendsTooltipView::Init(int currentProgress, int totalProgress, const std::vector<FriendData>& friends) {
    // A tween left from an earlier showing would go on overwriting the bar.
    _progressTween.Kill();
    _currentProgress = currentProgress;
    _totalProgress = totalProgress;
    ShowProgress(static_cast<float>(currentProgress));
    _text->Text = friends.size() == 1
                      ? Localization::Text("Common", "common.friend-joined", EscapeTags(friends.front().Name))
                      : Localization::Text("Common", "common.friends-joined");
    _text->Masked = true;
    for (std::size_t i = 0; i < _avatars.size(); i++) {
        const bool isTaken = i < friends.size();
        // Slots without a friend are switched off, since an earlier showing may have used them.
        _avatars[i]->Owner().SetActive(isTaken);
        if (isTaken) {
            _avatars[i]->Sprite = friends[i].Avatar;
        }
    }
}

Task<> InviteFriendsTooltipView::AnimateProgressToAsync(int newProgress, CancellationToken token) {
    _progressTween.Kill();
    // The new value is stored at once, so a later tween starts from this target even if this one
    // is killed halfway.
    _progressTween = Tween::Value(std::exchange(_currentProgress, newProgress), newProgress, AnimationDurationSec, this,
                                  &InviteFriendsTooltipView::ShowProgress)
                         .Eased(Ease::OutSine);
    return _progressTween.Watch(std::move(token));
}

// The tween passes fractions: 2.4 of 5 sets the slider to 0.48 and the text to "2/5".
void InviteFriendsTooltipView::ShowProgress(float progress) {
    _slider->SetWithoutNotify(progress / static_cast<float>(_totalProgress));
    _sliderText->SetText("{0}/{1}", RoundToInt<int>(progress), _totalProgress);
}

// Takes the friends by value, because the coroutine still reads their number after its first
// suspension.
Task<> InviteFriendsWidgetView::ShowTooltipAsync(int currentProgress, int totalProgress,
                                                 std::vector<FriendData> friends, CancellationToken token) {
    _inviteFriendsTooltipView->Init(currentProgress, totalProgress, friends);
    co_await _tooltipView->ShowAsync(token);
    // Each friend adds one step, up to the total: 4 of 5 with three friends stops at 5.
    co_await _inviteFriendsTooltipView->AnimateProgressToAsync(
        std::min(currentProgress + static_cast<int>(friends.size()), totalProgress), token);
    co_await _tooltipView->HideAsync(token);
}

}  // namespace Kavo::Features::InviteFriends
