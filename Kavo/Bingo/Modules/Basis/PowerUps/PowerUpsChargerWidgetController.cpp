/*
 * Turns the events of the power-up service into a queue of steps that the charger plays one by
 * one. A daub first sends a mark flying; the service then counts the daub, and the handlers here
 * queue steps that hold on to that flight and wait for it to land. A step for a full power-up
 * starts its effect without waiting for it, so the charger can go on to the next power-up. Steps
 * are queued only after the view has loaded, since they use it.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsChargerWidgetController.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpChargerWidgetView.h"
#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Bingo::PowerUps {

static const ClassLogger Log("PowerUpsChargerWidgetController");

// The first room with power-ups.
static constexpr int UnlockRoom = 3;
// The sound of the last segment, however many there are.
static constexpr int FullChargeSound = 3;

void PowerUpsChargerWidgetController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    using Self = PowerUpsChargerWidgetController;
    UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(this, &Self::OnCardsReady));
    // Subscribed before the service hears of any daub, because the daub's mark has to be on its way by then.
    UntilStopped(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed));
}

void PowerUpsChargerWidgetController::OnStop() {
    // The list is emptied before the appliers are disposed, because the clean-up in ApplyAsync
    // erases from it and could otherwise disturb this loop. That clean-up disposes the applier
    // too, so an applier has to bear a second call.
    for (const auto& applier : std::exchange(_activeAppliers, {})) {
        applier->Dispose();
    }
    _cards.clear();
    ViewControllerWithResultBase::OnStop();
}

// A coroutine, so that an exception thrown at once becomes a failure of its task, too.
static Task<> Begin(std::function<Task<>(CancellationToken)> step, CancellationToken token) {
    // The step is a parameter by value and so lives in the coroutine's frame. What its lambda
    // captured stays valid until the step has ended.
    co_await step(std::move(token));
}

Task<> PowerUpsChargerWidgetController::FlowAsync(CancellationToken token) {
    // Comes before the subscriptions, because the steps that the handlers queue use _view.
    co_await LoadAsync(token);
    using Self = PowerUpsChargerWidgetController;
    UntilStopped(_powerUps->PowerUpChargerInitiated().Subscribe(this, &Self::OnInitiated));
    UntilStopped(_powerUps->PowerUpProgressUpdated().Subscribe(this, &Self::OnProgressUpdated));
    UntilStopped(_powerUps->PowerUpChanged().Subscribe(this, &Self::OnChanged));
    UntilStopped(_powerUps->PowerUpReady().Subscribe(this, &Self::OnReady));
    UntilStopped(_powerUps->PowerUpQueueEmpty().Subscribe(this, &Self::OnQueueEmpty));
    ShowInitial();
    // The round may have started before the charger was loaded.
    if (auto charging = _powerUps->CurrentPowerUp()) {
        // Nothing is awaited between the subscription and this check, so a power-up is announced
        // either by the event or here, but not by both.
        OnInitiated(charging);
    }
    while (true) {
        // If a step fails, the next power-ups are charged all the same.
        co_await TryAsync(Begin(co_await _steps.Pop(token), token), Log, token);
    }
}

Task<> PowerUpsChargerWidgetController::LoadAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<PowerUpChargerWidgetView>(
        _assetPaths->ChargerView(), &_roomLayoutView->TopPanel()->PowerUpChargerPlaceholder()->Owner(), token);
    _effects->SetPowerUpView(view->PowerUpA2BFxView());
    _views->Register<IPowerUpChargerWidgetView>(view);
    // From here on OnCellDaubed sends marks to the charger, even while the settings below are
    // still loading.
    _view = view;
    _effects->SetFlyingObjectSettings(co_await Assets().LoadAssetAsync<PowerUpFlyingObjectsByTypeSettings>(
        _assetPaths->FlyingObjectSettings(), token));
    token.ThrowIfCancelled();
}

void PowerUpsChargerWidgetController::ShowInitial() {
    const auto& info = _infoProvider->InfoModel();
    // Without any info the charger counts as unlocked and is shown empty.
    if (info && info->IsLocked) {
        ShowLocked();
    } else {
        _view->ShowEmpty();
    }
}

void PowerUpsChargerWidgetController::ShowLocked() {
    _view->ToggleLocked(true);
    _view->SetUnlockRoom(UnlockRoom);
}

void PowerUpsChargerWidgetController::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    // Runs before the service counts the daub, so the current power-up is the one that this daub
    // charges. Daubs before the view has loaded, or after the last power-up, send no mark.
    if (_powerUps->ShouldCharge(event.Source) && _view && _powerUps->CurrentPowerUp()) {
        _flight = _flyAnimator->AnimateAsync(&_roomLayoutView->TopPanel()->Panel()->Owner(),
                                             event.Cell->View()->TileTransform()->Position(),
                                             _view->DaubChargeFlyTargetTransform(), Colour(), LifetimeToken());
    }
}

void PowerUpsChargerWidgetController::OnInitiated(const PowerUp& powerUp) {
    _steps.Push([this, powerUp](CancellationToken token) { return _view->InitializePowerUpAsync(powerUp, token); });
}

void PowerUpsChargerWidgetController::OnProgressUpdated(int progress, int daubsToCharge) {
    // The flight is captured now, because a later daub may replace _flight while this step still
    // waits in the queue.
    _steps.Push([this, flight = _flight, progress, isFull = progress == daubsToCharge](CancellationToken token) {
        return ShowProgressAsync(flight, progress, isFull, std::move(token));
    });
}

void PowerUpsChargerWidgetController::OnChanged(const PowerUp& powerUp) {
    _steps.Push([this, powerUp](CancellationToken token) {
        // The wait for the release starts before the view is told to change, so that a release
        // during the change isn't missed. The step itself doesn't wait for it.
        Forget(PublishReleaseAsync(token), Log, token);
        return _view->ChangePowerUpAsync(powerUp, token);
    });
}

void PowerUpsChargerWidgetController::OnReady(const PowerUp& powerUp) {
    // A power-up that is full when the round ends still fires: the end of the round waits for the step that fires it,
    // and then for the effect.
    auto firing = std::make_shared<CompletionSource<>>();
    Forget(_roundEndTasks->AddTask(Attached(firing->Task(), LifetimeToken())));
    // The step keeps its own reference to the power-up: the service moves on to the next one right
    // after this event, long before the step may run.
    _steps.Push([this, flight = _flight, powerUp, firing](CancellationToken token) {
        return FireAsync(flight, powerUp, std::move(token));
    });
}

void PowerUpsChargerWidgetController::OnQueueEmpty() {
    _steps.Push([this](CancellationToken token) {
        Forget(PublishReleaseAsync(token), Log, token);
        _view->SetNoPowerUpsState(token);
        return ReadyTask();
    });
}

// If the flight of a mark failed, its daub has charged all the same.
static Task<> LandAsync(Task<> flight, CancellationToken token) {
    (void)co_await Settled(std::move(flight));
    // The outcome of the flight is ignored above, so a cancellation has to be noticed here.
    token.ThrowIfCancelled();
}

Task<> PowerUpsChargerWidgetController::ShowProgressAsync(Task<> flight, int progress, bool isFull,
                                                          CancellationToken token) {
    co_await LandAsync(std::move(flight), token);
    // With 5 daubs to charge, the sounds are 1, 2, 3, 3, 3; with 2 they are 1 and 3.
    _audioPlayer->PlayInRoundPUChargerSound(isFull ? FullChargeSound : std::min(progress, FullChargeSound));
    auto showing = _view->UpdateProgressAsync(progress, token);
    if (isFull) {
        // The last segment isn't waited for, so that the step that fires the power-up can follow
        // at once.
        Forget(std::move(showing), Log, token);
    } else {
        co_await std::move(showing);
    }
}

Task<> PowerUpsChargerWidgetController::FireAsync(Task<> flight, PowerUp powerUp, CancellationToken token) {
    co_await LandAsync(std::move(flight), token);
    _audioPlayer->PlayInRoundPUAwarded();
    // The effect is handed to the tasks that the end of the round waits for. It isn't awaited
    // here, so the charger's next step doesn't wait for the effect on the cards.
    Forget(_roundEndTasks->AddTask(ApplyAsync(std::move(powerUp), token)), Log, token);
    Forget(_view->ActivateAsync(token), Log, token);
}

Task<> PowerUpsChargerWidgetController::ApplyAsync(PowerUp powerUp, CancellationToken token) {
    const auto& factories = _appliers->Factories();
    // The first factory that accepts the type wins, so their order matters if several do.
    auto factory =
        std::ranges::find_if(factories, [&](const auto& each) { return each->IsApplicable(powerUp->PowerUpType); });
    if (factory == factories.end()) {
        throw InvalidOperationError(Text::Format("Nobody applies the power-up {0}.", powerUp->PowerUpType));
    }
    auto applier = (*factory)->Create(powerUp, _cards);
    // Lets OnStop dispose an applier whose effect is still running.
    _activeAppliers.push_back(applier);
    // Runs however this coroutine ends: after success, on an exception or on cancellation. The
    // captured reference keeps the applier alive until then.
    Subscription cleanUp([this, applier] {
        std::erase(_activeAppliers, applier);
        applier->Dispose();
    });
    co_await applier->InitializeAsync(token);
    token.ThrowIfCancelled();
    co_await applier->ApplyAsync(token);
    token.ThrowIfCancelled();
    // Reached only if the effect ran to its end; a failed or cancelled one isn't announced as
    // used.
    _roomEventBus->Publish(Room::PowerUpUsedEvent{powerUp->PowerUpType, powerUp->Details});
}

Task<> PowerUpsChargerWidgetController::PublishReleaseAsync(CancellationToken token) {
    // The type comes from the view, which knows what it released; by now the service may already
    // be charging another power-up.
    auto type = co_await _view->WaitForPowerUpReleasedAsync(token);
    token.ThrowIfCancelled();
    _analytics->TrackAction(UiScreens::Room, UiButtons::PowerUp);
    _roomEventBus->Publish(Room::PowerUpReleasedFromChargerEvent{type});
}

}  // namespace Kavo::Bingo::PowerUps
