/*
 * Shows the popup for a deleted account and passes taps on its button to the support service.
 * FlowAsync returns without completing the controller, so the popup stays open.
 */
#include "Kavo/Features/UI/DeletedAccountPopupController.h"

#include "Kavo/Features/UI/Views/DeletedAccountPopupView.h"

namespace Kavo::Features::UI {

static const ClassLogger Log("DeletedAccountPopupController");
static constexpr auto viewKey = "Kavo/Features/UI/DeletedAccountPopup/kavo-ui-deleted-account-popup";

Task<> DeletedAccountPopupController::FlowAsync(CancellationToken token) {
    auto view =
        co_await LoadViewAsync<IDeletedAccountPopupView>(viewKey, _placeholder->OverTransitionPopupsContainer, token);
    // Subscribed before the view is shown, so that a tap counts while it still appears.
    _contactSupportClicked =
        view->ContactSupportClicked().Subscribe(this, &DeletedAccountPopupController::OnContactSupport);
    co_await view->ShowAsync(token);
}

void DeletedAccountPopupController::OnContactSupport() {
    // Nobody waits for the support page here; the token ends the call together with this
    // controller.
    Forget(_support->OpenAsync(Settings::SupportContactArea::Settings, LifetimeToken()), Log, LifetimeToken());
}

}  // namespace Kavo::Features::UI
