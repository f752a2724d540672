#include "Kavo/Features/Accounts/Restore/AccountRestoreFlowController.h"

#include "Kavo/Core/Accounts/AccountLinkingService.h"
#include "Kavo/Features/Accounts/Restore/RestoreProgressPopupController.h"

namespace Kavo::Features::Accounts {

static constexpr double LongestSeconds = 5;

Task<> AccountRestoreFlowController::FlowAsync(CancellationToken token) {
    const auto isConfirmed = co_await ConfirmAsync(token);
    token.ThrowIfCancelled();
    if (!isConfirmed) {
        Complete();
        co_return;
    }
    co_await SaveProgressAsync(token);
    if (Args().Trigger == RestoreTrigger::Settings) {
        SkipOtherAutomaticCredentials();
    }
    _restore->Request(Args().Provider->CredentialType(), Args().Authenticator, Args().Trigger);
    _restart->Execute();
}

// Waits until the player has agreed to go on with the other account. Returns false only if the popup that asks him
// can't be shown. If something else takes the popup away, it is shown again.
Task<bool> AccountRestoreFlowController::ConfirmAsync(CancellationToken token) {
    while (true) {
        const auto popup = co_await Settled(_showPopup->ShowAsync<RestoreProgressPopupController>(token));
        token.ThrowIfCancelled();
        if (popup.IsFailed()) {
            ErrorHandler::Report(Errors::Infrastructure::Accounts::RestorePopupFailedError, "Restore popup failed",
                                 popup.Error());
        }
        if (!popup.IsCancelled()) {
            co_return popup.IsCompleted();
        }
        co_await NextFrame(token);
    }
}

// Sends the progress to the server, because this device forgets the account that the player leaves, and he may come
// back to it. If the server doesn't answer, he waits only a few seconds.
Task<> AccountRestoreFlowController::SaveProgressAsync(CancellationToken token) {
    CancellationSource limit;
    limit.CancelAfter(Seconds(LongestSeconds), Time::Real);
    co_await Quietly(_progress->SyncAsync(CancellationSource(token, limit.Token()).Token()));
    token.ThrowIfCancelled();
}

// The player has chosen to leave this account, so its other automatic ways to sign in must not offer to restore it.
void AccountRestoreFlowController::SkipOtherAutomaticCredentials() {
    for (const auto& provider : _providers) {
        if (provider->IsAutomatic() && provider->CredentialType() != Args().Provider->CredentialType() &&
            IsLinked(*_linked, *provider)) {
            _skipped->Skip(provider->CredentialType());
        }
    }
}

}  // namespace Kavo::Features::Accounts
