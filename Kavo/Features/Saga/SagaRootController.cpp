#include "Kavo/Features/Saga/SagaRootController.h"

#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Controllers/SagaRecoveryController.h"
#include "Kavo/Features/Saga/Controllers/SagaScreenController.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaRootController");

void SagaRootController::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_events->Subscribe<SagaNavigationEvent>(this, &SagaRootController::OnSagaNavigationEvent));
}

Task<> SagaRootController::FlowAsync(CancellationToken token) {
    // The lobby waits, because its tutorials depend on what there is to build.
    const auto gate = _gate->Lock();
    const auto init = co_await Settled(_init->ExecuteAsync(token));
    token.ThrowIfCancelled();
    if (!init.IsCompleted()) {
        ErrorHandler::Report(Errors::Saga::RootControllerError, "Error in SagaRootController", init.Error());
        co_return;
    }
    if (!_progression->CurrentSceneId().empty()) {
        OnSagaNavigationEvent({_progression->CurrentSceneId()});
    }
    UntilStopped(_state->Changed().Subscribe(this, &SagaRootController::OnStateChanged));
    co_await TryAsync(RecoverAsync(true, token), Log, token);
    UntilStopped(_saga->Changed().Subscribe(this, &SagaRootController::OnModelChanged));
}

void SagaRootController::OnSagaNavigationEvent(const SagaNavigationEvent& event) {
    if (event.Id == _shownSceneId) {
        ErrorHandler::Report(Errors::Saga::SceneAlwaysActiveWarning,
                             "OnSagaNavigationEvent: Scene name " + event.Id + " is always active");
        return;
    }
    _shownSceneId = event.Id;
    std::exchange(_screen, CancellationSource(LifetimeToken())).Cancel();
    Forget(ExecuteAndWaitResultAsync<SagaScreenController>({event.Id}, _screen.Token()), Log, _screen.Token());
}

void SagaRootController::OnStateChanged() {
    if (!_saga->Scenes().empty()) {
        FollowState();
        StartRecovery();
    }
}

void SagaRootController::FollowState() {
    const auto before = _progression->CurrentSceneId();
    _init->InitProgression();
    const auto& current = _progression->CurrentSceneId();
    // An island that is still the player's isn't shown anew: if he is visiting another one, he comes back by himself.
    if (current != before && current != _shownSceneId) {
        OnSagaNavigationEvent({current});
    } else {
        Forget(_animations->AnimateAsync(SagaSceneResetAnimation{}, LifetimeToken()), Log, LifetimeToken());
    }
}

bool SagaRootController::IsCurrentSceneFallback() const {
    const auto saved = _state->Data();
    return saved && !saved->CurrentSceneId.empty() && saved->CurrentSceneId != _progression->CurrentSceneId();
}

bool SagaRootController::IsOffMap() const {
    return !_saga->Scenes().empty() && !_saga->GetSagaSceneData(_progression->CurrentSceneId());
}

bool SagaRootController::IsRecoveryDue() const {
    return IsOffMap() || (!IsCurrentSceneFallback() && _completion->IsCeremonyDue());
}

void SagaRootController::StartRecovery() {
    if (!_isRecovering && IsRecoveryDue()) {
        Forget(RecoverAsync(false, LifetimeToken()), Log, LifetimeToken());
    }
}

// Completes the end of the player's island if that is due, or moves him if a new map lacks his island. Then it looks
// again, because the map and the progress may have changed meanwhile.
Task<> SagaRootController::RecoverAsync(bool isLobbyWaiting, CancellationToken token) {
    _isRecovering = true;
    const Subscription end([this] { _isRecovering = false; });
    while (IsRecoveryDue()) {
        // Waits for an idle lobby. While the lobby itself waits for this function, it can't get idle.
        if (!isLobbyWaiting) {
            co_await WaitForLobbyReadyAsync(token);
        }
        if (IsOffMap()) {
            FollowState();
            continue;
        }
        co_await ExecuteAndWaitResultAsync<SagaRecoveryController>(token);
        token.ThrowIfCancelled();
    }
}

// Waits until the lobby is idle and no page lies over it. The player may be buying the last item right now, and then
// the end of the island is already under way.
Task<> SagaRootController::WaitForLobbyReadyAsync(CancellationToken token) {
    co_await NextFrame(token);
    while (!_idle->IsIdle() || _idle->IsPageShown()) {
        co_await WaitForNext(_idle->Idled(), {}, token);
        co_await NextFrame(token);
    }
}

}  // namespace Kavo::Features::Saga
