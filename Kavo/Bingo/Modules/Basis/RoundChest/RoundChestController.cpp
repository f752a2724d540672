/*
 * Animates the round's rewards into the chest widget, and free last chance boosters to their own
 * buttons. FlowAsync loads the widget and its 3D model, then subscribes to the animation mediator,
 * the room events and the flight tracker. Animations that the round's end has to wait for are
 * added to _roundEndTasks, and those that land in the chest to _chestRewards too. Three flags
 * remember whether the chest is hidden and what the exit button waits for. The two derived
 * controllers differ in what makes the chest enter and in the reward sound.
 */
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestController.h"

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosters.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Chest/Chest3DAssetPathProvider.h"

namespace Kavo::Bingo::RoundChest {

static const ClassLogger Log("RoundChestController");

Task<> RoundChestControllerBase::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<RoundChestWidgetView>(ViewKey, &_roomLayoutView->RoundChestPlaceholder()->Owner(),
                                                         token);
    // The 3D chest depends on the selected mode and is loaded into the widget's container. The
    // view also gets _chestRewards, the same awaiter to which the landing rewards are added below.
    _view->Initialize(
        co_await LoadViewAsync<Features::Chest::InRoundChest3DView>(
            Features::Chest::Chest3DAssetPathProvider::GetInRoundChest3DModelPath(_modes->SelectedModeId()),
            _view->ChestContainer(), token),
        _chestRewards, _audioPlayer);
    using Self = RoundChestControllerBase;
    // The callback holds the controller weakly, so the animator does not keep its owner alive.
    _release = Make<RoundLastChance::LastChanceFreeBoosterReleaseAnimator>(
        _view, _buttons, _presets, _prefabs, _cameras, [weak = Weak<Self>(Base::Self(this))](const CancellationToken&) {
            if (auto self = weak.lock()) {
                self->RevealIfHidden();
            }
        });
    _roomLayoutView->SetRoundChestRewardsOrigin(_view->RewardsOrigin());
    // Handlers are added only now because they use _view and _release without checking them.
    UntilStopped(_animations->AddHandler(this, &Self::OnRewardGranted));
    UntilStopped(_animations->AddHandler(this, &Self::OnBingoRewardGranted));
    UntilStopped(_animations->AddHandler(this, &Self::OnBingoStampRewardEntering));
    UntilStopped(_animations->AddHandler(this, &Self::OnFreeBoostersReleased));
    UntilStopped(_roomEventBus->Subscribe<Room::BingoReceivedEvent>(this, &Self::OnBingoReceived));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceStartedEvent>(this, &Self::OnLastChanceStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceActivityStartedEvent>(this, &Self::OnActivityStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceActivityEndedEvent>(this, &Self::OnActivityEnded));
    UntilStopped(_freeBoosterFlights->Changed().Subscribe(this, &Self::RevealExitButtonsOnceLanded));
    UntilStopped(_view->ExitButtonClicked().Subscribe(this, &Self::OnExitClicked));
    // Completed last, so an entrance that was requested during loading goes on only with a
    // finished view.
    _loaded.TryComplete();
}

// Starts an animation that nobody awaits. It is bound to the controller's lifetime, and a failure
// goes to the log instead of the caller.
void RoundChestControllerBase::Play(Task<> animation) {
    Forget(std::move(animation), Log, LifetimeToken());
}

Task<> RoundChestControllerBase::EnterRoundAsync(double delaySeconds) {
    auto token = LifetimeToken();
    // The delay runs before the wait for loading, so time spent loading during the delay is not
    // added on top. A start time that has already passed gives a negative delay, which counts as
    // zero.
    co_await Delay(std::max(0.0, delaySeconds), token);
    co_await Attached(_loaded.Task(), token);
    co_await _view->PlayEnterRoundAnimationAsync(token);
}

void RoundChestControllerBase::OpenUntilAllHasLanded() {
    Play(_roundEndTasks->AddTask(_view->PlayRewardAnimationAsync(LifetimeToken())));
}

// Opens the chest for a reward that lands. It may come so late that nothing else would close the chest again.
Task<> RoundChestControllerBase::ReceiveAsync() {
    // The entering task joins both awaiters before the chest is opened, so it is already pending
    // in _chestRewards when the reward animation starts. The caller gets only the entering task
    // and does not wait for the opening.
    auto entering =
        _roundEndTasks->AddTask(_chestRewards->AddTask(_view->PlayRewardEnteringAnimationAsync(LifetimeToken())));
    OpenUntilAllHasLanded();
    return entering;
}

void RoundChestControllerBase::RevealIfHidden() {
    // The exchange makes repeated calls harmless: only the first one after a hide shows the chest.
    // The activity is still running then, so the exit buttons stay hidden until OnActivityEnded
    // brings them back.
    if (std::exchange(_isHidden, false)) {
        _view->HideExitButtons();
        _isExitAwaitingActivity = true;
        Play(_view->ShowAsync(LifetimeToken()));
    }
}

Task<> RoundChestControllerBase::OnRewardGranted(Room::RewardGrantedAnimation reward, CancellationToken token) {
    // A free booster whose button is not registered falls through and flies to the chest like any
    // other reward. A flight to a button joins only _roundEndTasks, since the chest receives
    // nothing from it.
    if (RoundLastChance::IsLastChanceFreeBooster(reward.SkuId)) {
        if (auto button = _buttons->TryGetView(reward.SkuId)) {
            return _roundEndTasks->AddTask(FlyToButtonAsync(std::move(reward), std::move(button), std::move(token)));
        }
    }
    return _roundEndTasks->AddTask(_chestRewards->AddTask(FlyToChestAsync(std::move(reward), std::move(token))));
}

Task<> RoundChestControllerBase::FlyToButtonAsync(Room::RewardGrantedAnimation reward,
                                                  Handle<Features::SkuSystem::IFlyingSkuTargetWidgetView> button,
                                                  CancellationToken token) {
    auto flight = _freeBoosterFlights->TrackFlight(reward.SkuId, reward.Amount);
    // Disposes the tracked flight however this coroutine ends, also by cancellation or an
    // exception. Otherwise the flight could stay pending and keep the exit button away.
    Subscription flightEnd([flight] { flight->Dispose(); });
    auto onArrived = [flight, button, skuId = reward.SkuId] {
        // Confirmed for each item, before the button is checked, so the tracker's count does not
        // depend on the button still being there.
        flight->ConfirmOne(skuId);
        if (button) {
            button->PlayItemReceivedReactAnimation();
        }
    };
    co_await Room::RewardFlightAnimator::PlayToTargetAsync(reward.SkuId, reward.Amount, reward.Origin,
                                                           button->SkuAnchor(), {.OnItemArrived = onArrived},
                                                           {*_presets, *_prefabs, *_cameras}, token);
    token.ThrowIfCancelled();
    button->PlayAllItemsCompletedAnimation();
}

Task<> RoundChestControllerBase::FlyToChestAsync(Room::RewardGrantedAnimation reward, CancellationToken token) {
    PlayRewardSound();
    RevealIfHidden();
    Room::RewardFlightAnimator::Callbacks callbacks;
    // Runs for each item that lands, so each one gets its own entering animation and opens the
    // chest again if need be.
    callbacks.OnItemArrived = [weak = Weak<RoundChestControllerBase>(Self(this))] {
        auto self = weak.lock();
        if (self && self->_view) {
            self->Play(self->ReceiveAsync());
        }
    };
    if (RoundLastChance::IsLastChanceFreeBooster(reward.SkuId)) {
        callbacks.OnItemApproaching = [view = _view] {
            if (view) {
                view->PlayLastChanceBoosterRewardEffect();
            }
        };
    }
    auto flight = Room::RewardFlightAnimator::PlayAsync(reward, _view->RewardsOrigin(), std::move(callbacks),
                                                        {*_presets, *_prefabs, *_cameras}, token);
    // The chest opens while the items are in flight. Awaiting the flight first would open it only
    // after they had landed.
    OpenUntilAllHasLanded();
    co_await std::move(flight);
}

Task<> RoundChestControllerBase::OnBingoRewardGranted(Room::BingoRewardGrantedAnimation animation,
                                                      CancellationToken token) {
    // Revealed before the delay, so a hidden chest is already coming back when it is time to open
    // it.
    RevealIfHidden();
    if (animation.ChestOpenDelaySeconds > 0) {
        co_await Delay(animation.ChestOpenDelaySeconds, token);
    }
    OpenUntilAllHasLanded();
}

Task<> RoundChestControllerBase::OnBingoStampRewardEntering(Room::BingoStampRewardEnteringAnimation,
                                                            CancellationToken) {
    return ReceiveAsync();
}

Task<> RoundChestControllerBase::OnFreeBoostersReleased(Room::LastChanceFreeBoostersReleaseAnimation animation,
                                                        CancellationToken token) {
    return _roundEndTasks->AddTask(_release->PlayAsync(std::move(animation), std::move(token)));
}

void RoundChestControllerBase::OnBingoReceived(const Room::BingoReceivedEvent&) {
    _view->SetBingoAchieved(true);
    // A bingo must not offer the exit while free boosters are still flying.
    // RevealExitButtonsOnceLanded brings it back.
    if (_freeBoosterFlights->HasPending()) {
        _isExitAwaitingFlights = true;
        _view->HideExitButtons();
    }
}

void RoundChestControllerBase::OnLastChanceStarted(const Room::LastChanceStartedEvent&) {
    // Assigned rather than only set, so a wait left over from earlier is dropped when nothing
    // flies. The transition is told the same value that later decides whether the button appears
    // separately.
    _isExitAwaitingFlights = _freeBoosterFlights->HasPending();
    Play(_view->PlayLastChanceTransitionAnimationAsync(_isExitAwaitingFlights, LifetimeToken()));
}

void RoundChestControllerBase::RevealExitButtonsOnceLanded() {
    // Called on each change of the tracker. The flag is cleared before the animation starts, so
    // the button appears once per wait and not on every later change.
    if (_isExitAwaitingFlights && !_freeBoosterFlights->HasPending()) {
        _isExitAwaitingFlights = false;
        Play(_view->PlayExitButtonAppearAnimationAsync(LifetimeToken()));
    }
}

void RoundChestControllerBase::OnActivityStarted(const Room::LastChanceActivityStartedEvent&) {
    _isHidden = true;
    Play(_view->HideAsync(LifetimeToken()));
}

void RoundChestControllerBase::OnActivityEnded(const Room::LastChanceActivityEndedEvent& event) {
    // After the final activity the chest stays hidden and the flags stay set. A reward for the
    // chest, a bingo reward or the release animation can still reveal it through RevealIfHidden.
    if (event.IsFinalActivity) {
        return;
    }
    if (std::exchange(_isHidden, false)) {
        Play(_view->ShowAsync(LifetimeToken()));
    }
    // Set only if a reward revealed the chest during the activity. In that case _isHidden is
    // already false, and just the exit button has to return.
    if (std::exchange(_isExitAwaitingActivity, false)) {
        Play(_view->PlayExitButtonAppearAnimationAsync(LifetimeToken()));
    }
}

void RoundChestControllerBase::OnExitClicked() {
    _analytics->TrackAction(UiScreens::Room, UiButtons::Exit);
    // Only requests the exit. Leaving the round is up to whoever handles the event.
    _roomEventBus->Publish(Room::RoundExitRequestedEvent{});
}

void RegularRoundChestController::OnStart() {
    RoundChestControllerBase::OnStart();
    UntilStopped(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &RegularRoundChestController::OnRoundStarted));
}

void RegularRoundChestController::OnRoundStarted(const Room::RoundStartedEvent& event) {
    static constexpr double ShowDelaySeconds = 0.15;
    // The event carries a point in time, so the current scaled time is subtracted. A start at 12.0
    // seen at 10.0 gives 2.15 seconds; seen at 13.0 it gives -0.85, which EnterRoundAsync treats
    // as no delay.
    Forget(EnterRoundAsync(event.StartTimeSeconds - FrameClockOfProcess().Scaled() + ShowDelaySeconds), Log,
           LifetimeToken());
}

void WelcomeRoundChestController::OnStart() {
    RoundChestControllerBase::OnStart();
    UntilStopped(_roomLayoutView->ScreenConstructAnimator()->ConstructionStarted.Subscribe(
        this, &WelcomeRoundChestController::OnConstructionStarted));
}

void WelcomeRoundChestController::OnConstructionStarted() {
    // No delay here, but the entrance still waits until the view is loaded.
    Forget(EnterRoundAsync(0), Log, LifetimeToken());
}

}  // namespace Kavo::Bingo::RoundChest
