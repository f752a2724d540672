/*
 * Runs an opened store, as a popup or as a lobby page. Each scoped controller installs the same
 * registrations and differs only in whether the store can be closed, which is also how the main
 * flow tells the two apart. On the page, the page controller loads the view and then starts the
 * main flow; in the popup, the main flow loads the view itself. Purchases take the same path in
 * both: a request from the view's side reaches the main flow, which asks the store service and
 * reports a refusal.
 */
#include "Kavo/Features/Store/StoreControllers.h"

#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/Store/Controllers/StorePartsControllers.h"
#include "Kavo/Features/Store/Controllers/StoreViewController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::Store {

static const ClassLogger Log("StoreMainFlowController");
static constexpr auto viewKey = "Art/popups/kavo-ui-popup-store/kavo-ui-popup-store";

void StoreScopeInstaller::Install(ContainerBuilder& builder) const {
    RegisterMainScopeTag(builder, "store");
    RegisterViewController<StoreViewController, StorePopupView>(builder);
    RegisterViewController<StoreTabsController, StoreTabsView>(builder);
    RegisterViewController<StorePuInventoryController, StorePuInventoryView>(builder);
    builder.Register<StoreSectionNavigator>(Lifetime::Singleton);
    // One instance for the scope, so that whoever raises PurchaseRequested and the main flow that
    // listens meet on the same object.
    builder.Register<StorePurchaseRequests>(Lifetime::Singleton);
    builder.RegisterInstance(Make<StorePopupModel>(IsCloseAvailable));
}

Task<> StorePopupScopedController::FlowAsync(CancellationToken token) {
    // Subscribes before the main flow starts, so that a request to close is heard even while the
    // view is still loading.
    UntilStopped(Scope()->Resolve<StorePopupModel>()->CloseRequested.Subscribe(
        this, &StorePopupScopedController::OnCloseRequested));
    co_await ExecuteAndWaitResultAsync<StoreMainFlowController>(token);
    Complete();
}

Task<> StorePageScopedController::FlowAsync(CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<StorePageController>(Args(), token);
    Complete();
}

std::string StorePageController::ViewAssetKey() const {
    return viewKey;
}

void StorePageController::OnViewLoaded(const SceneObject&) {
    StartFlow(ExecuteAndWaitResultAsync<StoreMainFlowController>(LifetimeToken()));
}

void StoreMainFlowController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    UntilStopped(_requests->PurchaseRequested.Subscribe(this, &StoreMainFlowController::OnPurchaseRequested));
    if (_isPopup) {
        _suspendToken->SetHandlers(this, &StoreMainFlowController::OnSuspendAsync,
                                   &StoreMainFlowController::OnResumeAsync);
    }
}

void StoreMainFlowController::OnStop() {
    // The page never set any handlers, so it must not clear those of somebody else.
    if (_isPopup) {
        _suspendToken->ClearHandlers();
    }
    ViewControllerWithResultBase::OnStop();
}

Task<> StoreMainFlowController::FlowAsync(CancellationToken token) {
    if (!_isPopup) {
        co_return;
    }
    const auto view = co_await LoadViewAsync(viewKey, _placeholder->PopupsContainer, token);
    // Switches the view off and on again: it animates its content when it is switched on, and only now has any.
    view->SetActive(false);
    // Another popup may have covered this one during loading. The suspend handler could do nothing
    // then, as _view was still null, so the state is asked for here.
    view->SetActive(!_suspendToken->IsSuspended());
    _view = view;
}

Task<> StoreMainFlowController::OnSuspendAsync(CancellationToken) {
    if (_view) {
        _view->SetActive(false);
    }
    return ReadyTask();
}

Task<> StoreMainFlowController::OnResumeAsync(CancellationToken) {
    // Null until loading is done; FlowAsync then chooses the right state itself.
    if (_view) {
        _view->SetActive(true);
    }
    return ReadyTask();
}

void StoreMainFlowController::OnPurchaseRequested(const std::string& itemId) {
    Forget(BuyAsync(itemId, LifetimeToken()), Log, LifetimeToken());
}

Task<> StoreMainFlowController::BuyAsync(std::string itemId, CancellationToken token) {
    const auto result = co_await _store->PurchaseAsync(std::move(itemId), token);
    // The store may have been closed while the payment ran, and then no error popup should appear.
    token.ThrowIfCancelled();
    // Only a refusal is reported here; other results end without a message.
    if (result.Status == Payments::BuyProductStatus::Refused) {
        co_await _showPopup->ShowAsync<UI::GenericErrorPopupController>(
            {{"Common", "common.error"}, {"Common", "common.purchase-failed"}, {"Common", "common.ok"}}, token,
            ShowingBehaviour::Alert());
    }
}

}  // namespace Kavo::Features::Store
