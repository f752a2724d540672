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

// Only a popup that can't be shown is no agreement. One that is taken away is shown again.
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

// This device forgets the account that the player leaves, and he may come back to it. A silent server doesn't keep him.
Task<> AccountRestoreFlowController::SaveProgressAsync(CancellationToken token) {
    CancellationSource limit;
    limit.CancelAfter(Seconds(LongestSeconds), Time::Real);
    co_await Quietly(_progress->SyncAsync(CancellationSource(token, limit.Token()).Token()));
    token.ThrowIfCancelled();
}

// They lead back to the account that the player leaves now, of his own will.
void AccountRestoreFlowController::SkipOtherAutomaticCredentials() {
    for (const auto& provider : _providers) {
        if (provider->IsAutomatic() && provider->CredentialType() != Args().Provider->CredentialType() &&
            IsLinked(*_linked, *provider)) {
            _skipped->Skip(provider->CredentialType());
        }
    }
}

}  // namespace Kavo::Features::Accounts
