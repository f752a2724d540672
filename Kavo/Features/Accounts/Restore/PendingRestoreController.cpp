/*
 * Carries out the restore that was requested before the restart, then restarts again or completes.
 */
#include "Kavo/Features/Accounts/Restore/PendingRestoreController.h"

namespace Kavo::Features::Accounts {

Task<> PendingRestoreController::FlowAsync(CancellationToken token) {
    auto restore = co_await Settled(_accounts->ExecutePendingAsync(token));
    token.ThrowIfCancelled();
    // A failed restore is only reported. The flow still completes, so the failure doesn't hold up
    // its caller.
    if (restore.IsFailed()) {
        ErrorHandler::Report(Errors::Infrastructure::Accounts::PendingRestoreFailedError, "Pending restore failed",
                             restore.Error());
    } else if (restore.Value().Kind == RestoreResultKind::Restored) {
        _restart->Execute();
        co_return;
    }
    Complete();
}

}  // namespace Kavo::Features::Accounts
