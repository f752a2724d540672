/*
 * Loads the popup's view, shows it and closes it after the tap.
 */
#include "Kavo/Features/Accounts/Restore/RestoreProgressPopupController.h"

namespace Kavo::Features::Accounts {

COMPONENT(RestoreProgressPopupView);

static constexpr auto viewKey = "Kavo/Features/Accounts/Restore/Content/kavo-ui-popup-restore-progress";

Task<> RestoreProgressPopupController::FlowAsync(CancellationToken token) {
    const auto view =
        co_await LoadViewAsync<RestoreProgressPopupView>(viewKey, _placeholder->OverTransitionPopupsContainer, token);
    // The wait starts before the view is shown, so a tap made while it is still appearing counts
    // too.
    const auto chosen = view->WaitForRestoreAsync(token);
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await chosen;
    Close();
}

}  // namespace Kavo::Features::Accounts
