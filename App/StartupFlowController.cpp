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
    // Restored progress counts; what the rooms load does not.
    auto isNewPlayer = IsWelcomeRoundPending();
    co_await ExecuteAndWaitResultAsync<AppDataInitializeController>(token);
    co_await _stateRestore->WaitForConfigsAsync(token);
    token.ThrowIfCancelled();

    ScreenNavigationEvent first{LobbyScreenNavigationArgs{}};
    // It is that of the first room. Whoever is past it has learned to play.
    if (isNewPlayer && _rooms->CurrentRoomNumber() == 1) {
        // Nobody asks him whether he wants to play it: he pays once, also if the app ended in the midst of it.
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
