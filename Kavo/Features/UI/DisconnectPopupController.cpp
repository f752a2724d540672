/*
 * Shows the lost connection, waits for the player's tap, hides the view and completes.
 */
#include "Kavo/Features/UI/DisconnectPopupController.h"

#include "Kavo/Features/UI/Views/DisconnectPopupView.h"

namespace Kavo::Features::UI {

static constexpr auto viewKey = "Kavo/Features/UI/DisconnectPopup/kavo-ui-popup-disconnect-error";

Task<> DisconnectPopupController::FlowAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<IDisconnectPopupView>(viewKey, _placeholder->PopupsContainer, token);
    // Starts to wait before the view is shown, or a tap while it appears would be lost.
    auto close = view->WaitForCloseAsync(token);
    co_await view->ShowAsync(token);
    co_await std::move(close);
    co_await view->HideAsync(token);
    // A cancellation while the view hides must not end as a normal completion.
    token.ThrowIfCancelled();
    Complete();
}

}  // namespace Kavo::Features::UI
