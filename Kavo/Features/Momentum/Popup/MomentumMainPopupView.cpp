/*
 * Shows the popup's ladder of prizes, its progress bar and the character whose picture follows the
 * progress. The popup view passes each progress on to the bar and to the character, either at once
 * or as animations that run side by side. SetTierCount() comes before SetTier(), which treats the
 * last step left as the one with the final prize.
 */
#include "Kavo/Features/Momentum/Popup/MomentumMainPopupView.h"

namespace Kavo::Features::Momentum {

COMPONENT(MomentumTierPrizeView);
COMPONENT(MomentumStatesHandler);
COMPONENT(MomentumMainPopupView);

void MomentumTierPrizeView::SetState(State state) {
    _currentStateObj->SetActive(state == State::Current);
    _lockedStateObj->SetActive(state == State::Locked);
    _lockedLastStateObj->SetActive(state == State::LockedLast);
    _completedStateObj->SetActive(state == State::Completed);
    _checkMarkObj->SetActive(state == State::Completed);
    // A locked last step shows the final prize instead of its own reward.
    _rewardPanel->Owner().SetActive(state == State::Locked);
}

const std::vector<Ref<const Picture>>& MomentumStatesHandler::PicturesOf(int tierIndex) const {
    // Callers check HasPictures() first, because clamp() needs an upper bound of at least 0.
    const auto last = static_cast<int>(_momentumStateComponentsArray.size()) - 1;
    return _momentumStateComponentsArray[static_cast<std::size_t>(std::clamp(tierIndex, 0, last))]
        .CharacterStatesSprites;
}

// With 5 pictures, 3 of 10 tokens give 0.3 * 4 = 1.2 and so index 1, and a full tier gives 4. A
// capacity of 0 counts as empty. Without pictures the result is 0, which is then no valid index.
int MomentumStatesHandler::PictureIndexOf(int progress, int capacity, int pictureCount) {
    const auto share = capacity > 0 ? static_cast<float>(progress) / static_cast<float>(capacity) : 0;
    return std::clamp(RoundToInt(share * static_cast<float>(pictureCount - 1)), 0, std::max(pictureCount - 1, 0));
}

// There may be fewer images than pictures. With two images, picture 0 uses the first and all later
// ones share the second.
int MomentumStatesHandler::ImageOf(int pictureIndex) const {
    return std::min(pictureIndex, static_cast<int>(_characterStateImages.size()) - 1);
}

void MomentumStatesHandler::SetProgressReaction(int progress, int capacity, int tierIndex) {
    if (!HasPictures()) {
        return;
    }
    const auto& pictures = PicturesOf(tierIndex);
    const int index = PictureIndexOf(progress, capacity, static_cast<int>(pictures.size()));
    const auto shown = _characterStateImages[static_cast<std::size_t>(ImageOf(index))];
    // Also hides an image that a cancelled fade left visible.
    for (const auto& image : _characterStateImages) {
        image->Owner().SetActive(image == shown);
    }
    shown->Sprite = pictures.at(static_cast<std::size_t>(index));
    // An earlier fade may have left this image transparent.
    shown->Colour.A = 1;
}

Task<> MomentumStatesHandler::ShowProgressReactionAnimationAsync(int previousProgress, int currentProgress,
                                                                 int capacity, int tierIndex, CancellationToken token) {
    if (!HasPictures()) {
        co_return;
    }
    const auto& pictures = PicturesOf(tierIndex);
    const auto count = static_cast<int>(pictures.size());
    const int previous = PictureIndexOf(previousProgress, capacity, count);
    const int current = PictureIndexOf(currentProgress, capacity, count);
    // A small gain may not reach the next picture, and fading a picture into itself would only
    // flicker.
    if (previous == current) {
        co_return;
    }
    const auto from = static_cast<std::size_t>(ImageOf(previous));
    const auto old = _characterStateImages[from];
    // Takes the neighbour rather than ImageOf(current), which may be the same image: with two
    // images, pictures 1 and 3 both belong to the second, so 3 fades in on the first.
    const auto next = _characterStateImages[(from + 1) % _characterStateImages.size()];
    old->Sprite = pictures[static_cast<std::size_t>(previous)];
    next->Sprite = pictures[static_cast<std::size_t>(current)];
    old->Colour.A = 1;
    next->Colour.A = 0;
    old->Owner().SetActive(true);
    next->Owner().SetActive(true);
    co_await Delay(_delayBeforeChangeAnimationSeconds, token);
    co_await WhenAll(Tween::Fade(old, 0, _changeAnimationDurationSeconds).Done(token),
                     Tween::Fade(next, 1, _changeAnimationDurationSeconds).Done(token));
    // The popup may have been closed during the wait, so the image is checked before it is used
    // again.
    if (old) {
        old->Owner().SetActive(false);
    }
}

// Hidden steps are also dropped from the list, so a greater count later doesn't bring them back.
// At least one step must be left for the final prize.
void MomentumMainPopupView::SetTierCount(int count) {
    while (std::ssize(_tierPrizesViews) > count) {
        _tierPrizesViews.back()->Owner().SetActive(false);
        _tierPrizesViews.pop_back();
    }
    _tierPrizesViews.back()->SetFinalPrize(_finalPrizeView->Owner());
}

// With four steps and tier 1 they become Completed, Current, Locked and LockedLast. If the tier
// lies beyond the steps, all are Completed.
void MomentumMainPopupView::SetTier(int tierIndex) {
    using State = MomentumTierPrizeView::State;
    const auto count = static_cast<int>(_tierPrizesViews.size());
    for (int i = 0; i < count; i++) {
        const auto locked = i == count - 1 ? State::LockedLast : State::Locked;
        _tierPrizesViews[static_cast<std::size_t>(i)]->SetState(i < tierIndex    ? State::Completed
                                                                : i == tierIndex ? State::Current
                                                                                 : locked);
    }
}

void MomentumMainPopupView::SetTierProgress(int progress, int capacity, int tierIndex) {
    _progressView->UpdateProgress(progress, capacity);
    _statesHandler->SetProgressReaction(progress, capacity, tierIndex);
}

// Ends when both animations have ended. The duration is for the bar only; the character keeps its
// own delay and fade time.
Task<> MomentumMainPopupView::ShowTierProgressAnimationAsync(int startProgress, int endProgress, int capacity,
                                                             float duration, int tierIndex, CancellationToken token) {
    return WhenAll(
        _progressView->UpdateProgressAnimatedAsync(startProgress, endProgress, capacity, duration, token),
        _statesHandler->ShowProgressReactionAnimationAsync(startProgress, endProgress, capacity, tierIndex, token));
}

}  // namespace Kavo::Features::Momentum
