/*
 * Plays out one visit of the lobby as awaited steps: load the view hidden, lift the transition,
 * hand out gifts, reveal the view, fly rewards, act on the reason for the visit, and only then
 * connect the buttons and mark the lobby ready. Alongside, the presentation chain and the page
 * events start shorter sequences that bring the lobby back after it was covered. Two locks
 * coordinate both sides: `_claiming` lets one loop of claim popups run at a time, and `_keptBack`
 * marks popups that still wait for the gate. Where both are held, `_keptBack` is taken first.
 */
#include "Kavo/Features/Lobby/Screen/LobbyScreenController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Audio/AudioCueIds.h"
#include "Kavo/Core/FeatureManager/FeaturePlacement.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Features/Lobby/BottomPanel/LobbyBottomPanelController.h"
#include "Kavo/Features/Lobby/Ftue/LobbyFtueControllers.h"
#include "Kavo/Features/Lobby/PurchaseRecovery/PurchaseRecoveryController.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsPopupController.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Cameras/CameraLookAroundController.h"
#include "Kavo/Features/Saga/Controllers/ShowSagaController.h"
#include "Kavo/Features/Saga/NeedStarsPopupController.h"
#include "Kavo/Features/Saga/SagaRootController.h"
#include "Kavo/Features/Settings/SettingsLobbyPopupController.h"
#include "Kavo/Features/Store/StoreControllers.h"
#include "Kavo/Features/UI/DeletedAccountPopupController.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::Lobby {

static const ClassLogger Log("LobbyScreenController");

LobbyScreenController::LobbyScreenController(
    Ref<UIPlaceholder> placeholder, Ref<IAnimationMediator> animations, Ref<IPresentationChain> chain,
    Ref<IBackgroundMusicService> music, Ref<IEventBus> events, Ref<ScreenStateHolder> screens,
    Ref<IShowPopupControllerCommand> showPopup, Ref<IShowPageCommand> pages, Ref<IAsyncProcessingQueue> queue,
    Ref<ILobbyGate> gate, Ref<AppIdleState> idleState, Ref<LobbyRewardingAnimateCommand> rewards,
    Ref<LobbyRoundPlayback> roundPlayback, Ref<SkuSystem::IPendingBalanceService> pendingBalance,
    Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> targets, Ref<LobbyPostRoundFlowTrigger> postRoundTrigger,
    Ref<LobbyRewardClaimsTrigger> claimsTrigger, Ref<RewardClaimPopup::IRewardClaimPendingRequests> claimRequests,
    Ref<RateUs::IRateUsService> rateUs, Ref<IDeletedAccountHandler> deletedAccount,
    Ref<IAppLoadingTechAnalyticsReporter> loading, Ref<IUiAnalyticsTracker> analytics, Ref<DueLobbyTutorial> tutorial,
    Ref<Saga::ICameraLookAround> lookAround)
    : _placeholder(std::move(placeholder)),
      _animations(std::move(animations)),
      _chain(std::move(chain)),
      _music(std::move(music)),
      _events(std::move(events)),
      _screens(std::move(screens)),
      _showPopup(std::move(showPopup)),
      _pages(std::move(pages)),
      _queue(std::move(queue)),
      _gate(std::move(gate)),
      _idleState(std::move(idleState)),
      _rewards(std::move(rewards)),
      _roundPlayback(std::move(roundPlayback)),
      _pendingBalance(std::move(pendingBalance)),
      _targets(std::move(targets)),
      _postRoundTrigger(std::move(postRoundTrigger)),
      _claimsTrigger(std::move(claimsTrigger)),
      _claimRequests(std::move(claimRequests)),
      _rateUs(std::move(rateUs)),
      _deletedAccount(std::move(deletedAccount)),
      _loading(std::move(loading)),
      _analytics(std::move(analytics)),
      _tutorial(std::move(tutorial)),
      _lookAround(std::move(lookAround)) {}

void LobbyScreenController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    // The weak reference keeps the handler from holding the lobby alive. A call after the lobby
    // has gone gets a finished task.
    _claimsTrigger->SetHandler([weak = Weak<LobbyScreenController>(Self(this))](CancellationToken token) {
        const auto lobby = weak.lock();
        return lobby ? lobby->RunPendingClaimRequestsAsync(std::move(token)) : ReadyTask();
    });
    _postRoundTrigger->SetHandler([weak = Weak<LobbyScreenController>(Self(this))] {
        const auto lobby = weak.lock();
        return lobby ? lobby->HandleAfterFinishRoundState(true, lobby->LifetimeToken()) : ReadyTask();
    });
    // Kept in a field rather than given to UntilStopped, because OnStopping has to end it before
    // the base class stops the rest.
    _pageLeft = _gate->PageLeft().Subscribe(this, &LobbyScreenController::OnPageLeft);
}

// Comes before the pages stop: then the player seems to be back, and the lobby would show its popups.
void LobbyScreenController::OnStopping() {
    _pageLeft.Reset();
    // Otherwise a FinishComingBackAsync that is still running could mark the lobby ready again
    // after the next line.
    _hasFinishedInitialFlow = false;
    _idleState->SetLobbyReady(false);
    ViewControllerWithResultBase::OnStopping();
}

void LobbyScreenController::OnStop() {
    // From here on OnScreenResumedAsync and OnPageLeft return at once, so a late call starts
    // nothing.
    _hasRevealedView = false;
    _hiding.Cancel();
    _postRoundTrigger->ClearHandler();
    _claimsTrigger->ClearHandler();
    _chain->Unregister(_screenToken);
    _screenToken->ClearHandlers();
    ViewControllerWithResultBase::OnStop();
}

// A failure in PrepareAsync leaves the flow at once, as the later steps need `_view`.
// ReportSuccess is therefore reached only with a loaded view.
Task<> LobbyScreenController::FlowAsync(CancellationToken token) {
    co_await PrepareAsync(token);
    _loading->ReportSuccess();
    co_await TryAsync(_animations->AnimateAsync(TransitionHideAnimation{}, token), Log, token);
    co_await _gate->WaitForUnlockAsync(token);
    // For a deleted account the flow ends with this popup: the view stays hidden, and neither the
    // child controllers nor the button handlers are started.
    if (_deletedAccount->IsAccountDeleted()) {
        co_await _showPopup->ShowAsync<UI::DeletedAccountPopupController>(token);
        co_return;
    }
    co_await TryAsync(RunPendingClaimRequestsAsync(token), Log, token);
    _music->CrossFadeTo(AudioCueIds::LobbyMusic);
    // If something covers the lobby right now, showing the view is left to OnScreenResumedAsync.
    // That returns early until `_hasRevealedView` is set, so a resume during the steps above can't
    // reveal the view too soon.
    if (!_screenToken->IsSuspended()) {
        co_await TryAsync(_view->ShowAsync(token), Log, token);
    }
    _hasRevealedView = true;
    StartChildren();
    co_await TryAsync(_rewards->RunPendingAsync(token), Log, token);
    // The player may be back from a page already, and collect a gift.
    co_await WaitForPopupsAsync(token);
    co_await TryAsync(_queue->ProcessAsync(token), Log, token);
    // The player may be in the store already, and what he buys there has to arrive.
    Forget(ExecuteAndWaitResultAsync<PurchaseRecoveryController>(token, token), Log, token);
    // HandleStateAsync opens popups and tutorials, so it starts only when the gate is free, the
    // claim popups are closed and no page is shown.
    co_await WaitForPlayerAsync(token);
    co_await TryAsync(HandleStateAsync(token), Log, token);

    // The handlers come last, so taps during the steps above don't reach them. A tutorial that
    // leads to the play popup calls OnPlay directly.
    UntilStopped(_view->PlayButton()->ClickedEvent().Subscribe(this, &LobbyScreenController::OnPlay));
    UntilStopped(_view->SettingsButtonClickedEvent().Subscribe(this, &LobbyScreenController::OnSettings));
    UntilStopped(_view->SagaButton()->ClickedEvent().Subscribe(this, &LobbyScreenController::OnSaga));
    UntilStopped(_view->StarsBalanceClicked().Subscribe(this, &LobbyScreenController::OnStars));
    UntilStopped(_view->CoinsBalanceClicked().Subscribe(this, &LobbyScreenController::OnCoins));
    co_await WaitForPopupsAsync(token);
    // Set even while the lobby is covered: FinishComingBackAsync reads it on the way back, and
    // then marks the lobby ready in place of the lines below.
    _hasFinishedInitialFlow = true;
    if (!_screenToken->IsSuspended()) {
        _idleState->SetLobbyReady(true);
    }
}

Task<> LobbyScreenController::PrepareAsync(CancellationToken token) {
    // Bound to the lobby's lifetime and not awaited, since it has to go on after this method
    // returns.
    Forget(ExecuteAndWaitResultAsync<Saga::SagaRootController>(LifetimeToken()), Log, LifetimeToken());
    _view = co_await LoadViewAsync<ILobbyScreenView>("Art/screens/kavo-ui-screen-lobby/kavo-ui-screen-lobby",
                                                     _placeholder->ScreensContainer, token);
    _view->SetCameraLookAround(_lookAround);
    _view->HideImmediate();
    RegisterTargets();
    _screenToken->SetHandlers(this, &LobbyScreenController::OnScreenSuspendAsync,
                              &LobbyScreenController::OnScreenResumeAsync);
    _screenToken->SetResumedHandler(this, &LobbyScreenController::OnScreenResumedAsync);
    // Registered only after the view is loaded and the handlers are set, because
    // OnScreenSuspendAsync uses `_view` without checking it.
    _chain->RegisterScreen(_screenToken);
    // The island has to be in place before the transition opens on it.
    co_await TryAsync(_animations->AnimateAsync(Saga::SagaSceneResetAnimation{}, token), Log, token);
}

// Has to run before the pending rewards or the round playback send anything flying, or the items
// would find no target here.
void LobbyScreenController::RegisterTargets() {
    AddDisposable(_targets->RegisterSkuTargetView(SkuId::Coins, _view->CoinsBalanceSkuTarget()));
    AddDisposable(_targets->RegisterSkuTargetView(SkuId::Stars, _view->StarsBalanceSkuTarget()));
    for (const auto skuId : {SkuId::RoomTarget, SkuId::FreeRound}) {
        AddDisposable(_targets->RegisterSkuTargetView(skuId, _view->RoomTargetSkuTarget()));
    }
    // These eleven share the play button, as the view offers no target of their own. A new kind of
    // power-up needs an entry here to have a target in the lobby.
    for (const auto skuId :
         {SkuId::PowerUpSingleDaub, SkuId::PowerUpDoubleDaub, SkuId::PowerUpInstantBingo, SkuId::PowerUpCandy,
          SkuId::PowerUpBomb, SkuId::PowerUpGacha, SkuId::PowerUpCluster, SkuId::PowerUpCharacterCharge,
          SkuId::PowerUpSuperCharger, SkuId::FreeLastChanceCannon, SkuId::FreeLastChanceWildDaubs}) {
        AddDisposable(_targets->RegisterSkuTargetView(skuId, _view->PlayButtonSkuTarget()));
    }
}

// Needs the loaded view, whose containers go to the children. None of them is awaited: they run
// beside the flow on the lobby's lifetime, so the player can open a page while rewards are still
// being shown.
void LobbyScreenController::StartChildren() {
    Forget(ExecuteAndWaitResultAsync<PagesRootController>({_view->PagesContainer(), _view->PageTransitionFader()},
                                                          LifetimeToken()),
           Log, LifetimeToken());
    Forget(ExecuteAndWaitResultAsync<LobbyBottomPanelController>({_view->BottomPanel()}, LifetimeToken()), Log,
           LifetimeToken());
    Forget(ExecuteAndWaitResultAsync<Saga::CameraLookAroundController>(LifetimeToken()), Log, LifetimeToken());
}

Task<> LobbyScreenController::HandleStateAsync(CancellationToken token) {
    const auto state = Args().LobbyScreenState;
    // Settles what of the last round is held back, before a popup or tutorial opens.
    // AfterFinishRound postpones nothing, AfterRoundExitWithoutResults only the momentum, and the
    // other three states the rewards and quests as well.
    if (state != LobbyScreenState::AfterFinishRound) {
        _roundPlayback->PostponeMomentum();
        if (state != LobbyScreenState::AfterRoundExitWithoutResults) {
            _roundPlayback->PostponeRewardsAndQuests();
        }
    }
    switch (state) {
        case LobbyScreenState::Idle:
            co_await TryShowFtueAsync(std::move(token));
            break;
        case LobbyScreenState::AfterFinishRound:
            co_await HandleAfterFinishRoundState(false, std::move(token));
            break;
        case LobbyScreenState::AfterRoundExitWithoutResults:
            co_await HandleAfterFinishRoundState(true, std::move(token));
            break;
        case LobbyScreenState::AfterRoundError:
            co_await _showPopup->ShowAsync<UI::GenericErrorPopupController>(
                {.Title = {"Common", "common.error"},
                 .Message = {"Common", "common.something-went-wrong"},
                 .ActionLabel = {"Common", "common.ok"}},
                std::move(token), ShowingBehaviour::OnTop());
            break;
        case LobbyScreenState::AfterRoundConnectionLost:
            co_await _showPopup->ShowAsync<UI::DisconnectPopupController>(std::move(token));
            break;
    }
}

// Reached from HandleStateAsync and from the post-round trigger. The results come one after the
// other, and each wait for the player makes sure that the next part doesn't start under a popup or
// behind a page.
Task<> LobbyScreenController::HandleAfterFinishRoundState(bool showBcs, CancellationToken token) {
    co_await TryAsync(_roundPlayback->FlyRewardsAsync(token), Log, token);
    co_await TryAsync(_roundPlayback->PlayQuestsAsync(_view->DailyQuestBarView(), token), Log, token);
    co_await WaitForPlayerAsync(token);
    // This goes by the reason for the visit, not by the caller. A call through the trigger skips
    // the momentum in a visit that began as Idle, and runs it in one that began as
    // AfterFinishRound.
    if (Args().LobbyScreenState == LobbyScreenState::AfterFinishRound) {
        // The lobby comes back between the rocket and its reward, and a gift would open together with that.
        auto gate = _gate->Lock();
        co_await TryAsync(_roundPlayback->ShowMomentumAsync(token), Log, token);
        // Has to come before WaitForPlayerAsync, which waits for a free gate and would otherwise
        // wait for this very lock.
        gate.Reset();
        co_await WaitForPlayerAsync(token);
    }
    // A tutorial takes the place of all that follows: the rating request, the BackToLobby event
    // and the popup for another try.
    if (co_await TryShowFtueAsync(token)) {
        co_return;
    }
    co_await TryAsync(_rateUs->TryShowAsync(token), Log, token);
    if (_screens->PreviousScreen() == Screen::Room) {
        _events->Publish(FeatureTriggerEvent{FeatureTrigger::BackToLobby});
    }
    // Not awaited: this popup waits for an idle app, and during the first flow the lobby is marked
    // ready only after this method has returned.
    if (showBcs) {
        Forget(ShowBscAsync(true), Log, LifetimeToken());
    }
}

Task<bool> LobbyScreenController::TryShowFtueAsync(CancellationToken token) {
    // Read once, so that the lock and the switch go by the same answer.
    const auto tutorial = _tutorial->Get();
    // A tutorial lets the player tap one button only, so he couldn't answer a popup that opens meanwhile.
    const auto gate = tutorial == LobbyTutorial::None ? Subscription() : _gate->Lock();
    switch (tutorial) {
        case LobbyTutorial::FirstItemPurchase:
            if (co_await ExecuteAndWaitResultAsync<LobbyFtueFirstItemPurchaseController>(_view, token) ==
                LobbyFtueFirstItemPurchaseResult::BuyCardsScreenRequested) {
                // Opens the same popup as a tap on the play button, and is tracked as one. It
                // isn't awaited, so the gate is released without waiting for the popup to close.
                OnPlay();
            }
            co_return true;
        case LobbyTutorial::SceneCompleted:
            co_await ExecuteAndWaitResultAsync<LobbyFtueSceneCompletedController>(_view, token);
            co_return true;
        case LobbyTutorial::None:
            break;
    }
    co_return false;
}

Task<> LobbyScreenController::RunPendingClaimRequestsAsync(CancellationToken token) {
    // Ends with this visit of the lobby: requests that aren't shown by then wait for the next one.
    token = CancellationSource(token, LifetimeToken()).Token();
    // The flow, the claims trigger and a returning lobby can all get here. Whoever comes second
    // waits, and then goes on with what the first has left in the queue.
    const auto turn = co_await _claiming.Enter(token);
    // Checked before each dequeue, because a request that was taken out isn't put back. With two
    // requests queued and a page opened during the first popup, the second stays in the queue for
    // a later call.
    while (!_gate->IsPageShown()) {
        const auto request = _claimRequests->TryDequeue();
        if (!request) {
            break;
        }
        // Settled hands back the outcome instead of throwing, so the counters can be put right
        // first. `token` ends the popup, while the flight of the reward goes by the lobby's
        // lifetime and isn't cut off when only the caller gives up.
        const auto claim = co_await Settled(ExecuteAndWaitResultAsync<RewardClaimPopup::RewardClaimPopupController>(
            {.RewardId = request->RewardId,
             .Title = request->Title,
             .FlyingSkuCancellationToken = LifetimeToken(),
             .TitleArgument = request->TitleArgument},
            token));
        if (!claim.IsCompleted()) {
            // A reward that was collected counts as it lands. If the popup failed or was cut short, the counters have
            // to show the reward at once.
            _pendingBalance->ConfirmAll(request->RewardId);
        }
        // Has to follow ConfirmAll: a cancelled claim leaves the method here, and its reward would
        // be missing from the counters. A failed claim is logged instead, and the loop goes on
        // with the next request.
        token.ThrowIfCancelled();
        if (claim.IsFailed()) {
            LogTaskError(Log, claim.Error());
        }
    }
}

// Taking a lock and letting it go is a way to wait for its holder. `_keptBack` comes first, since
// its holder claims gifts later on: until then `_claiming` may be free although popups are still
// to come.
Task<> LobbyScreenController::WaitForPopupsAsync(CancellationToken token) {
    (co_await _keptBack.Enter(token)).Release();
    // Released on return, so the caller knows that the popups have closed, but doesn't keep new
    // ones from opening.
    const auto turn = co_await _claiming.Enter(std::move(token));
}

Task<> LobbyScreenController::WaitForPlayerAsync(CancellationToken token) {
    // Starts over once a page was left, because OnPageLeft may have kept popups back by then, and
    // those have to close too.
    while (true) {
        co_await _gate->WaitForUnlockAsync(token);
        co_await WaitForPopupsAsync(token);
        if (!_gate->IsPageShown()) {
            co_return;
        }
        // What has yet to fly can't be spent, and the player may be in the store.
        _rewards->Skip();
        // While a page is open, the app may count as ready although the flow has steps left.
        // OnPageLeft takes that back.
        if (!_screenToken->IsSuspended()) {
            _idleState->SetLobbyReady(true);
        }
        co_await WaitForNext(_gate->PageLeft(), {}, token);
    }
}

Task<> LobbyScreenController::OnScreenSuspendAsync(CancellationToken) {
    // Ends the steps that go by `seen`. The new source is in place before the old one is
    // cancelled, so code that runs during the cancel already finds the new one.
    std::exchange(_seen, CancellationSource()).Cancel();
    _idleState->SetLobbyReady(false);
    // Replaces a hide that may still run. The new one isn't awaited, so whatever covers the lobby
    // doesn't wait for its animation.
    std::exchange(_hiding, CancellationSource(LifetimeToken())).Cancel();
    Forget(_view->HideAsync(_hiding.Token()), Log, _hiding.Token());
    return ReadyTask();
}

Task<> LobbyScreenController::OnScreenResumeAsync(CancellationToken) {
    // A hide still under way would work against the ShowAsync that follows in
    // OnScreenResumedAsync.
    _hiding.Cancel();
    return ReadyTask();
}

// Whoever brought the lobby back may block all taps until this ends. So it doesn't wait for popups that wait for taps.
Task<> LobbyScreenController::OnScreenResumedAsync(CancellationToken) {
    // Either the lobby is covered again already, or FlowAsync hasn't revealed the view yet and
    // will do so itself.
    if (_screenToken->IsSuspended() || !_hasRevealedView) {
        co_return;
    }
    // If the lobby is covered again, this ends after the current step, and leaves the rest for the next time.
    const auto seen = CancellationSource(LifetimeToken(), _seen.Token()).Token();
    // While the gate is held, only the view and the arriving rewards are shown. The popup part is
    // started before `shown` is awaited, so that it can take `_keptBack` early and
    // WaitForPopupsAsync doesn't slip past it.
    if (_gate->IsLocked()) {
        const auto shown = ShowWhatArrivesAsync(seen);
        Forget(ShowPopupsLaterAsync(shown, seen), Log, seen);
        co_await shown;
        co_return;
    }
    auto claims = RunPendingClaimRequestsAsync(LifetimeToken());
    // With nothing to claim, the rest happens within the caller's wait. If a popup has opened, or
    // another claim loop holds the lock, ComeBackAsync does the rest in the background.
    if (!claims.IsFinished()) {
        Forget(ComeBackAsync(std::move(claims), seen), Log, seen);
        co_return;
    }
    co_await ShowWhatArrivesAsync(seen);
    Forget(FinishComingBackAsync(seen), Log, seen);
}

// The lobby isn't ready until its gifts are collected, or what waits for an idle app would lie over them. If something
// covers the lobby now, all this comes once that has gone.
void LobbyScreenController::OnPageLeft() {
    if (_screenToken->IsSuspended() || !_hasRevealedView) {
        return;
    }
    _idleState->SetLobbyReady(false);
    const auto seen = CancellationSource(LifetimeToken(), _seen.Token()).Token();
    // The view needs no return here, hence the finished task. What remains is to wait for the
    // gate, then the gifts and the queue.
    Forget(ShowPopupsLaterAsync(ReadyTask(), seen), Log, seen);
}

Task<> LobbyScreenController::ComeBackAsync(Task<> claims, CancellationToken seen) {
    co_await TryAsync(std::move(claims), Log, seen);
    co_await ShowWhatArrivesAsync(seen);
    co_await FinishComingBackAsync(seen);
}

Task<> LobbyScreenController::ShowPopupsLaterAsync(Task<> shown, CancellationToken seen) {
    // Held to the end of this method, through the gifts and the queue. A second call waits here
    // until the first is done, or until its own `seen` is cancelled.
    const auto turn = co_await _keptBack.Enter(seen);
    co_await std::move(shown);
    do {
        co_await _gate->WaitForUnlockAsync(seen);
        // Whoever held the gate may go on at once, for example with the shop of the next island, which covers the lobby
        // again.
        co_await NextFrame(seen);
    } while (_gate->IsLocked());
    // Runs on the lobby's lifetime, not on `seen`, so that covering the lobby again doesn't cut an
    // open gift popup short.
    co_await TryAsync(RunPendingClaimRequestsAsync(LifetimeToken()), Log, seen);
    co_await FinishComingBackAsync(seen);
}

// The view comes first, because the rewards fly to widgets that are part of it.
Task<> LobbyScreenController::ShowWhatArrivesAsync(CancellationToken seen) {
    co_await TryAsync(_view->ShowAsync(LifetimeToken()), Log, seen);
    co_await TryAsync(_rewards->RunPendingAsync(LifetimeToken()), Log, seen);
}

Task<> LobbyScreenController::FinishComingBackAsync(CancellationToken seen) {
    co_await TryAsync(_queue->ProcessAsync(LifetimeToken()), Log, seen);
    // During the first flow, FlowAsync decides when the lobby is ready, as it still has things to
    // show. An open page is the exception, as in WaitForPlayerAsync.
    if (_hasFinishedInitialFlow || _gate->IsPageShown()) {
        _idleState->SetLobbyReady(true);
    }
}

// The offer of another try waits for an idle app. A popup that the player asked for uses the
// default behaviour.
Task<> LobbyScreenController::ShowBscAsync(bool isTryAgain) {
    return _showPopup->ShowAsync<BcsPopupController>(
        {.IsTryAgain = isTryAgain}, LifetimeToken(),
        isTryAgain ? ShowingBehaviour::WhenIdle(PresentationPriority::Normal) : ShowingBehaviour());
}

void LobbyScreenController::OnPlay() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::Play);
    Forget(ShowBscAsync(false), Log, LifetimeToken());
}

void LobbyScreenController::OnSettings() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::Settings);
    Forget(_showPopup->ShowAsync<Settings::SettingsLobbyPopupController>(LifetimeToken()), Log, LifetimeToken());
}

void LobbyScreenController::OnSaga() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::Saga);
    // A second tap while the saga is open is still tracked, but starts nothing.
    if (!std::exchange(_isSagaOpen, true)) {
        Forget(ShowSagaAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> LobbyScreenController::ShowSagaAsync(CancellationToken token) {
    // Clears the flag on every way out, also on a cancel or an error, or the button would do
    // nothing for the rest of the visit.
    const Subscription end([this] { _isSagaOpen = false; });
    if (!co_await ExecuteAndWaitResultAsync<Saga::ShowSagaController>(token)) {
        // Not awaited, so `_isSagaOpen` is cleared at once and the button works again while the
        // tooltip is still showing.
        Forget(_view->SagaButton()->Tooltip()->ShowAsync(token), Log, token);
    }
}

void LobbyScreenController::OnStars() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::Stars);
    Forget(ShowNeedStarsAsync(LifetimeToken()), Log, LifetimeToken());
}

Task<> LobbyScreenController::ShowNeedStarsAsync(CancellationToken token) {
    const auto result = co_await _showPopup->ShowAsync<Saga::NeedStarsPopupController>(token);
    if (result == Saga::NeedStarsPopupResult::PlayClicked) {
        // The lobby may have stopped while the popup was open, and then no further popup may
        // start.
        token.ThrowIfCancelled();
        co_await ShowBscAsync(false);
    }
}

void LobbyScreenController::OnCoins() {
    // The flag stays set until ShowStoreAsync ends, so more taps meanwhile don't open a second
    // store page.
    if (!std::exchange(_isStoreOpen, true)) {
        Forget(ShowStoreAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> LobbyScreenController::ShowStoreAsync(CancellationToken token) {
    const Subscription end([this] { _isStoreOpen = false; });
    co_await Quietly(_pages->ShowAsync<Store::StorePageScopedController>(std::move(token)));
}

}  // namespace Kavo::Features::Lobby
