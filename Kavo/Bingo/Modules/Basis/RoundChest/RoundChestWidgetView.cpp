/*
 * Moves the chest and its exit buttons through the round: in from the left, open while rewards
 * land, smaller in the last chance, and below the screen and back around activities. OnCreated()
 * notes the resting place from which the slides are measured, and Initialize() has to hand over
 * the chest before anything plays. _isTamboTime links the phases: the last chance sets it,
 * entering a round clears it, and closing passes it on to the chest.
 */
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestWidgetView.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Canvas.h"

namespace Kavo::Bingo::RoundChest {

COMPONENT(RoundChestWidgetView);

static constexpr float LastChanceScale = 0.85f;
static constexpr double LastChanceDelaySeconds = 0.45;

void RoundChestWidgetView::OnCreated() {
    Component::OnCreated();
    // Has to be read before the first slide, which would otherwise leave a place off the screen as
    // the place to return to.
    _place = OwnTransform().AnchoredPosition();
    HideExitButtons();
    SetBingoAchieved(false);
}

void RoundChestWidgetView::Initialize(Handle<Features::Chest::InRoundChest3DView> chest,
                                      Ref<Room::IChestRewardsTaskAwaiter> rewards,
                                      Ref<Room::IBingoRoomAudioPlayer> audioPlayer) {
    _chest = std::move(chest);
    _rewards = std::move(rewards);
    _audioPlayer = std::move(audioPlayer);
    _chest->SetActive(false);
}

void RoundChestWidgetView::SetBingoAchieved(bool isAchieved) {
    _quitButtonContent->SetActive(isAchieved);
    _giveUpButtonContent->SetActive(!isAchieved);
}

// Finds the position at which the widget's right edge touches the canvas's left edge, measured in
// the parent's space like the anchored position. With the right edge at 900, the canvas starting
// at -1000 and the place at 800, the distance is 1900 and the result -1100. Without a canvas or
// parent the fixed offset is used.
Vector2 RoundChestWidgetView::LeftOfScreen() const {
    float distance = _offscreenOffset;
    const auto parent = Owner().Parent();
    if (const auto canvas = Owner().FindInParents<Canvas>(); canvas && parent) {
        const auto& space = parent->OwnTransform();
        distance = space.ToLocal(OwnTransform().WorldCorners()[2]).X -
                   space.ToLocal(canvas->Root().OwnTransform().WorldCorners()[0]).X;
    }
    return {_place.X - distance, _place.Y};
}

Task<> RoundChestWidgetView::PlayEnterRoundAnimationAsync(CancellationToken token) {
    _isTamboTime = false;
    _chest->SetActive(true);
    auto& transform = OwnTransform();
    // LeftOfScreen() measures the corners where the widget is now, so it must stand at its place
    // first.
    transform.SetAnchoredPosition(_place);
    transform.SetAnchoredPosition(LeftOfScreen());
    auto slide = Tween::AnchoredMove(this, _place, 0.5).Delay(0.1).Eased(Ease::OutBack).Done(token);
    co_await WhenAll(std::move(slide), _chest->PlayEnteringAnimationAsync(token));
}

Task<> RoundChestWidgetView::PlayRewardAnimationAsync(CancellationToken token) {
    // The running call also takes care of the newcomer's rewards, because it loops while there are
    // tasks.
    if (std::exchange(_isCollecting, true)) {
        co_return;
    }
    // Clears the flag on every way out, also when a cancellation throws. Otherwise the chest would
    // never collect again.
    Subscription end([this] { _isCollecting = false; });
    do {
        // Another animation may just be opening or closing the chest. A hidden chest takes rewards all the same.
        co_await WaitUntil(
            [this] {
                return !_chest || !_chest->Owner().IsActiveInHierarchy() || _chest->IsInClosedIdleState() ||
                       _chest->IsInState("IdleOpen");
            },
            token);
        // A chest that is already open skips the sound and the opening, and just waits for the
        // rewards.
        if (_chest->IsInClosedIdleState()) {
            _audioPlayer->PlayInRoundChestOpenSound();
            co_await _chest->PlayCapOpeningAnimationAsync(token);
        }
        co_await _rewards->WaitAllAsync(token);
        // A cancelled collection ends here, before the closing is heard or played.
        token.ThrowIfCancelled();
        _audioPlayer->PlayInRoundChestCloseSound();
        co_await CloseAfterReleaseAsync(token);
        token.ThrowIfCancelled();
    } while (_rewards->HasTasks());
}

Task<> RoundChestWidgetView::CloseAfterReleaseAsync(CancellationToken token) {
    // A closed chest would keep the order to close, and obey it as soon as it opens.
    return _chest->IsInClosedIdleState() ? ReadyTask()
                                         : _chest->PlayCapClosingAnimationAsync(_isTamboTime, std::move(token));
}

Task<> RoundChestWidgetView::PlayLastChanceTransitionAnimationAsync(bool hasPendingRelease, CancellationToken token) {
    // Relative to the present scale: content at 2 shrinks to 1.7.
    const float scale = _chestContent->LocalScale().X * LastChanceScale;
    if (!hasPendingRelease) {
        co_await Delay(LastChanceDelaySeconds, token);
    }
    // Set before the transition, so that a closing that begins from now on already ends in the
    // last chance's pose.
    _isTamboTime = true;
    _chest->PlayTransitionToTamboTime();
    auto shrinking = Tween::Scale(_chestContent, scale, 0.35).Eased(Ease::OutBack).Done(token);
    co_await WhenAll(std::move(shrinking), hasPendingRelease ? ReadyTask() : PlayExitButtonAppearAnimationAsync(token));
}

Task<> RoundChestWidgetView::HideAsync(CancellationToken token) {
    Tween::KillAll(&OwnTransform());
    return Tween::AnchoredMove(this, BelowScreen(), _slideDurationSeconds).Eased(Ease::InBack).Done(std::move(token));
}

Task<> RoundChestWidgetView::ShowAsync(CancellationToken token) {
    Tween::KillAll(&OwnTransform());
    // Starts from below even if the way down was cut short.
    OwnTransform().SetAnchoredPosition(BelowScreen());
    return Tween::AnchoredMove(this, _place, _slideDurationSeconds).Eased(Ease::OutBack).Done(std::move(token));
}

Task<> RoundChestWidgetView::PlayExitButtonAppearAnimationAsync(CancellationToken token) {
    // Happens within the call, so the button counts as shown before the first frame of its growth.
    _exitButtonsContainer->Owner().SetActive(true);
    _exitButtonsContainer->SetLocalScale(0);
    return Tween::Scale(_exitButtonsContainer, 1, 0.35).Eased(Ease::OutBack).Done(std::move(token));
}

}  // namespace Kavo::Bingo::RoundChest
