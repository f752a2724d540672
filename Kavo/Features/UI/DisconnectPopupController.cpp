#include "Kavo/Features/UI/DisconnectPopupController.h"

#include "Kavo/Features/UI/Views/DisconnectPopupView.h"

namespace Kavo::Features::UI {

static constexpr auto viewKey = "Kavo/Features/UI/DisconnectPopup/kavo-ui-popup-disconnect-error";

void DisconnectPopupController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    StartFlow(FlowAsync(LifetimeToken()));
}

Task<> DisconnectPopupController::FlowAsync(CancellationToken token) {
    auto root = co_await LoadViewAsync(viewKey, _placeholder->PopupsContainer, token);
    token.ThrowIfCancelled();
    auto view = root->Get<IBaseView>();
    co_await view->ShowAsync(token);
    co_await root->Get<IDisconnectPopupView>()->WaitForCloseAsync(token);
    co_await view->HideAsync(token);
    token.ThrowIfCancelled();
    Complete();
}

}  // namespace Kavo::Features::UI
