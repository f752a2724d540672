#include "Kavo/Features/UI/DeletedAccountPopupController.h"

#include "Kavo/Features/UI/Views/DeletedAccountPopupView.h"

namespace Kavo::Features::UI {

static const ClassLogger Log("DeletedAccountPopupController");
static constexpr auto viewKey = "Kavo/Features/UI/DeletedAccountPopup/kavo-ui-deleted-account-popup";

void DeletedAccountPopupController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    StartFlow(FlowAsync(LifetimeToken()));
}

Task<> DeletedAccountPopupController::FlowAsync(CancellationToken token) {
    auto root = co_await LoadViewAsync(viewKey, _placeholder->OverTransitionPopupsContainer, token);
    token.ThrowIfCancelled();
    _contactSupportClicked = root->Get<IDeletedAccountPopupView>()->ContactSupportClicked().Subscribe(
        this, &DeletedAccountPopupController::OnContactSupport);
    co_await root->Get<IBaseView>()->ShowAsync(token);
}

void DeletedAccountPopupController::OnContactSupport() {
    Forget(_support->OpenAsync(Settings::SupportContactArea::Settings, LifetimeToken()), Log, LifetimeToken());
}

}  // namespace Kavo::Features::UI
