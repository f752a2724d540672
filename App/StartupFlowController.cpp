#include "App/StartupFlowController.h"

#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Features/TermsConsentGate/TermsConsentGateController.h"

namespace App {

Task<> StartupFlowController::FlowAsync(CancellationToken token) {
    co_await _hardDeprecation->BlockIfRequiredAsync(token);
    token.ThrowIfCancelled();
    co_await _animations->AnimateAsync(TransitionShowAnimation{TransitionType::WhiteSplash, Core::Screen::Lobby},
                                       token);
    token.ThrowIfCancelled();
    co_await _links->OnAppScopeInitializedAsync(token);
    co_await ExecuteAndWaitResultAsync<TermsConsentGate::TermsConsentGateController>(token);
    co_await ExecuteAndWaitResultAsync<StateRestoreController>(token);
    // The restored progress decides whether the player is new. Loading the rooms must not change that, so it comes
    // later.
    auto isNewPlayer = IsWelcomeRoundPending();
    co_await ExecuteAndWaitResultAsync<AppDataInitializeController>(token);
    co_await _stateRestore->WaitForConfigsAsync(token);
    token.ThrowIfCancelled();

    ScreenNavigationEvent first{LobbyScreenNavigationArgs{}};
    // The welcome round is played in the first room. A player who is past that room knows how to play.
    if (isNewPlayer && _rooms->CurrentRoomNumber() == 1) {
        // The welcome round starts without asking the player. He pays for it only once, even if the app ended in the
        // middle.
        first.Args = RoomScreenNavigationArgs{
            .CardCount = 2, .ModeIndex = 0, .ShouldBePaid = _rooms->RoundsPlayedInRoomCount() == 0};
    }
    // The splash covers the screen already.
    first.ShouldShowTransitionAnimation = false;
    _events->Publish(first);
    Complete();
}

bool StartupFlowController::IsWelcomeRoundPending() const {
    return !_deletedAccount->IsAccountDeleted() &&
           !_progress->IsStepCompleted(Ftue::FtueStepKey::RoundFtueWelcomeCompleted);
}

Task<> StateRestoreController::FlowAsync(CancellationToken token) {
    co_await _stateRestore->RestoreAsync(token);
    token.ThrowIfCancelled();
    Complete();
}

Task<> AppDataInitializeController::FlowAsync(CancellationToken token) {
    co_await _features->InitializeAsync(token);
    token.ThrowIfCancelled();
    co_await _rooms->InitAsync(token);
    token.ThrowIfCancelled();
    Complete();
}

}  // namespace App
