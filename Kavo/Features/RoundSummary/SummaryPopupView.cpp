/*
 * Runs the summary's animation as a chain of coroutines: drops fill the bar, the chest opens, the
 * rewards appear and are multiplied, and then the chest leaves while the daughter celebrates.
 * ShowRewardsFlowAsync drives the chain and keeps its input in _flow, which the later steps read.
 * Initialize must come first, because the chest it stores is used without a check. A skip hurries
 * the steps wrapped in MakeSkippable, and three flags decide when it may also remove the chest and
 * the daughter.
 */
#include "Kavo/Features/RoundSummary/SummaryPopupView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"
#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"
#include "Kavo/Features/SkuSystem/Widgets/LonelyRewards.h"

namespace Kavo::Features::RoundSummary {

COMPONENT(SummaryPopupView);

// Unlike a plain Delay, this wait is wrapped in MakeSkippable, so a skip shortens it like the
// tweens.
static Task<> SkippableDelay(double seconds, CancellationToken token) {
    return MakeSkippable(Make<TimeScalableDelay>(seconds))->RunAsync(std::move(token));
}

void SummaryPopupView::Initialize(int progress, int target, Handle<Chest::SummaryChest3DView> chest) {
    _progressBar->SetProgress(progress, target);
    _chest = std::move(chest);
    _chest->SetActive(false);
    _rewardPanel->Clear();
    _extraRoomTargetItem->Owner().SetActive(false);
    _starCounterText->Owner().SetActive(false);
}

void SummaryPopupView::SetBackground(std::vector<Colour> colours, bool isVisible) {
    _background->SetColours(std::move(colours));
    _background->Owner().SetActive(isVisible);
}

// The flags are reset before subscribing, so a skip from an earlier run has no effect on this one.
// A second call must not overlap a running one, as both would share _flow, the flags and
// _chestOpening.
Task<> SummaryPopupView::ShowRewardsFlowAsync(SummaryFlow flow, CancellationToken token) {
    _flow = std::move(flow);
    _isSkipTriggered = _areRewardsReleased = _isChestAndDaughterHidden = false;
    auto skip = AnimationSkipService::Current().SkipTriggered().Subscribe(this, &SummaryPopupView::OnSkipTriggered);
    // Cancelling either the caller's token or the view's own lifetime token stops the steps.
    CancellationSource lifetime(token, LifetimeToken());
    co_await ShowProgressAsync(lifetime.Token());
    // The opening was started inside ShowProgressAsync and may still be running; the rewards must
    // not appear before the lid is open.
    co_await _chestOpening;
    co_await ShowRewardsAsync(lifetime.Token());
    // Set before the check below, with no wait in between: an earlier skip is handled here, and a
    // later one hides both at once in OnSkipTriggered.
    _areRewardsReleased = true;
    if (_isSkipTriggered) {
        HideChestAndDaughter();
    } else {
        co_await WhenAll(TakeChestAwayAsync(lifetime.Token()), CelebrateAsync(lifetime.Token()));
    }
    // Asked after the celebration, because a skip during it may have hidden both. If the daughter
    // is still there, the rewards keep their place.
    if (!_daughter || _isChestAndDaughterHidden) {
        SkuSystem::MoveLonelyRewards(_rewardPanel, _lonelyRewardsY);
    }
}

Task<> SummaryPopupView::ShowProgressAsync(CancellationToken token) {
    const auto& result = _flow.RoomsCompletionResult;
    const bool isRoomCompleted = !result.CompletedRoomsTargets.empty();
    co_await Delay(_dropsStartDelaySeconds, token);
    int progress = _flow.StartRoomTargetProgress;
    int stars = 0;
    for (int target : result.CompletedRoomsTargets) {
        // The first room continues from the starting progress and later ones begin at 0. With a
        // start of 3 and targets 5 and 8, the bar receives 4 to 5 and then 1 to 8.
        co_await DropAsync(std::exchange(progress, 0), target, target, token);
        _starCounterText->SetText("x{0}", ++stars);
        _starCounterText->Owner().SetActive(stars > 1);
    }
    if (!isRoomCompleted && result.RoomTargetProgress > 0) {
        _progressBar->SetProgress(progress, result.RoomTarget);
        co_await DropAsync(progress, result.RoomTargetProgress, result.RoomTarget, token);
    }
    // Not awaited, so the chest slides in while the starfish reacts and the extra points appear.
    _chestOpening = OpenChestAsync(token);
    if (_flow.BingosInRound > 0) {
        _starfish->PlayReactionAnimation(_flow.BingosInRound, isRoomCompleted);
    }
    if (isRoomCompleted && result.RoomTargetProgress > 0) {
        co_await ShowExtraRoomTargetAsync(result.RoomTargetProgress, token);
    }
}

Task<> SummaryPopupView::ShowExtraRoomTargetAsync(int amount, CancellationToken token) {
    _extraRoomTargetItem->SetSku(SkuExtensions::Create(SkuId::RoomTarget, amount), "+");
    // Scaled to 0 before it is activated, otherwise it would flash up at full size for a moment.
    _extraRoomTargetItem->OwnTransform().SetLocalScale(0);
    _extraRoomTargetItem->Owner().SetActive(true);
    return MakeSkippable(Tween::Scale(_extraRoomTargetItem, 1, _extraRoomTargetItemShowDurationSeconds))
        .Done(std::move(token));
}

Task<> SummaryPopupView::DropAsync(int from, int to, int capacity, CancellationToken token) {
    std::vector<Task<>> drops;
    // Covers the values after `from` up to and including `to`: 3 to 8 gives five drops. A capacity
    // of 0, or a `to` that isn't above `from`, gives none.
    for (int value = from + 1; capacity > 0 && value <= to; value++) {
        drops.push_back(DropOneAsync(value, capacity, token));
        co_await SkippableDelay(_delayBetweenDropsSeconds, token);
    }
    // The last drops are still in the air when the loop ends, so the bar is done only after all of
    // them have landed and their reactions have played.
    co_await WhenAll(std::move(drops));
}

Task<> SummaryPopupView::DropOneAsync(int value, int capacity, CancellationToken token) {
    co_await FallAsync(token);
    // The bar counts up when the drop lands and not when it starts, which keeps number and picture
    // together.
    _progressBar->SetProgress(value, capacity);
    co_await WhenAll(_progressBar->PlayReactionAnimationAsync(token),
                     _starfish->PlayWaterDropReactionAnimationAsync(token));
    if (value == capacity) {
        _progressBar->PlayCheckmarkAnimation();
    }
}

Task<> SummaryPopupView::FallAsync(CancellationToken token) {
    // The pool grows by one per call until it is full and is then reused in turn. New drops are
    // appended in the same order as the index advances, so the index is always within _drops. The
    // pool size must be at least 1 because of the modulo.
    if (_drops.size() < _dropPoolSize) {
        _drops.push_back(Instantiate(_waterDropTemplate, &Owner()));
    }
    auto drop = _drops[_nextDrop++ % _dropPoolSize];
    // If the drops are hurried, this one may still be falling.
    Tween::KillAll(drop);
    // Back to the top before it becomes visible, or a reused drop would show at the landing point.
    drop->OwnTransform().SetLocalPosition({0, OwnTransform().Size().Y / 2 + _dropSpawnOffsetY, 0});
    drop->SetActive(true);
    co_await MakeSkippable(
        Tween::Move(drop, _starfish->DropLandingPoint()->Position(), _dropFallDurationSeconds).Eased(Ease::InCubic))
        .Done(token);
    drop->SetActive(false);
}

Task<> SummaryPopupView::OpenChestAsync(CancellationToken token) {
    // The resting place is read before the chest is moved aside, and the tween brings it back
    // there. The slide isn't awaited, so the lid opens during it.
    const auto place = _chest->OwnTransform().LocalPosition();
    _chest->OwnTransform().SetLocalPosition({place.X - _chestSlideOffsetX, place.Y, place.Z});
    _chest->SetActive(true);
    MakeSkippable(
        Tween::LocalMove(_chest, place, _chestSlideDurationSeconds).Eased({Ease::OutBack, _chestSlideOvershoot}));
    co_await _chest->PlayCapOpeningAnimationAsync(_chestOpenWaitProgress, token);
    _chest->PlayIdleOpenAnimation();
}

Task<> SummaryPopupView::ShowRewardsAsync(CancellationToken token) {
    _rewardPanel->Setup(_flow.Rewards);
    _rewardPanel->HideForShowAnimation();
    for (const auto& reward : _rewardPanel->SkuViews()) {
        MakeSkippable(Tween::Scale(reward, 1, _rewardShowDurationSeconds).Eased(Ease::OutBack));
        // Also waits after the last reward, so its 0.3 second growth is over before the
        // multiplication begins.
        co_await Delay(_delayBetweenRewardItemsSeconds, token);
    }
    co_await MultiplyRewardsAsync(token);
}

Task<> SummaryPopupView::MultiplyRewardsAsync(CancellationToken token) {
    std::vector<Task<>> sequences;
    // Relies on the panel having one view per reward in the same order, since the index is used
    // for both.
    for (std::size_t i = 0; i < _flow.Rewards.size(); i++) {
        const auto found = _flow.Multipliers.find(SkuExtensions::GetSkuId(_flow.Rewards[i]));
        if (found != _flow.Multipliers.end() && found->second > 1) {
            // The sequence gets the amount to add, not the total: 50 coins times 3 adds 100. The
            // product is computed in 64 bits and capped, so 2,000,000,000 times 3 passes
            // 2,147,483,647 instead of overflowing.
            const auto added = std::int64_t{SkuExtensions::GetAmount(_flow.Rewards[i])} * (found->second - 1);
            sequences.push_back(_rewardPanel->SkuViews()[i]->PlayMultiplierSequenceAsync(
                static_cast<int>(std::min<std::int64_t>(added, std::numeric_limits<int>::max())), found->second,
                _flow.MultiplierColors, token));
        }
    }
    return WhenAll(std::move(sequences));
}

Task<> SummaryPopupView::TakeChestAwayAsync(CancellationToken token) {
    const double delay = _chest->SlideOutDelaySeconds;
    const auto place = _chest->OwnTransform().LocalPosition();
    MakeSkippable(Tween::LocalMove(_chest, {place.X - _chestSlideOffsetX, place.Y, place.Z}, _chestSlideDurationSeconds)
                      .Eased({Ease::InBack, _chestSlideOvershoot})
                      .Delay(delay)
                      .OnComplete(_chest.Get(), [](Chest::SummaryChest3DView* chest) { chest->SetActive(false); }));
    Forget(_chest->PlayCapClosingAnimationAsync(token));
    // Ends 0.2 seconds before the slide does, so the flow can go on while the chest is leaving;
    // the tween deactivates the chest by itself. The maximum keeps the wait from becoming
    // negative.
    return SkippableDelay(std::max(0.0, delay + _chestSlideDurationSeconds - _chestExitLeadSeconds), std::move(token));
}

Task<> SummaryPopupView::CelebrateAsync(CancellationToken token) {
    co_await SkippableDelay(0.5, token);
    // Checked after the wait, as a skip in that half second may have hidden the daughter.
    if (_daughter && !_isChestAndDaughterHidden) {
        co_await _daughter->PlayCompletionAsync(token);
    }
}

// Before the rewards are out, a skip is just remembered, because the chest is still needed to
// release them.
void SummaryPopupView::OnSkipTriggered(const std::string&) {
    _isSkipTriggered = true;
    if (_areRewardsReleased) {
        HideChestAndDaughter();
    }
}

void SummaryPopupView::HideChestAndDaughter() {
    // The exchange makes a second call do nothing, so repeated skips are harmless.
    if (!std::exchange(_isChestAndDaughterHidden, true)) {
        _chest->StopBubbleParticles();
        _chest->SetActive(false);
        if (_daughter) {
            _daughter->SetActive(false);
        }
    }
}

}  // namespace Kavo::Features::RoundSummary
