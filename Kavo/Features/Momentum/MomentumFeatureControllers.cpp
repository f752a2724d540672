/*
 * Runs the event from start to stop. The scope controller registers the token's SKU, fills the
 * event's container, and starts the button's host beside the feature controller, whose end also
 * ends the scope's flow. The feature controller switches the run service on and off, and opens the
 * popup when the button's click arrives over the event bus.
 */
#include "Kavo/Features/Momentum/MomentumFeatureControllers.h"

#include "Kavo/Core/Presentation/NavButtons/NavButtonHostController.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/Momentum/Cheats/MomentumCheatsTabHandler.h"
#include "Kavo/Features/Momentum/MomentumExitRoundContent.h"
#include "Kavo/Features/Momentum/MomentumNavButton.h"
#include "Kavo/Features/Momentum/Popup/MomentumPopupController.h"

namespace Kavo::Features::Momentum {

static const ClassLogger Log("MomentumFeatureController");

void MomentumFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    // The service is a singleton from outside this scope, so it doesn't start and stop by itself
    // with the event. OnStop must call Deactivate for it.
    _run->Activate();
    UntilStopped(_events->Subscribe<NavButtonClickedEvent>(this, &MomentumFeatureController::OnNavButtonClicked));
}

void MomentumFeatureController::OnStop() {
    _run->Deactivate();
    ControllerWithResultBase::OnStop();
}

void MomentumFeatureController::OnNavButtonClicked(const NavButtonClickedEvent& event) {
    // The click event carries the id of its button, so clicks on other buttons are dropped here.
    if (event.Id == NavButtonId::momentum) {
        // Not awaited, so the handler returns while the popup is open. The lifetime token ties the
        // popup to this controller.
        Forget(_showPopup->ShowAsync<MomentumPopupController>(MomentumPopupSegment::Overview(), LifetimeToken()), Log,
               LifetimeToken());
    }
}

void MomentumFeatureScopeController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "momentum");
    builder.Register<MomentumAssetsLoader>(Lifetime::Singleton).As<NavButtons::INavButtonAssetsProvider>();
    // Also registered as IInitializable, because it subscribes to the run service in Initialize.
    // Without that the button would hear of no progress.
    builder.Register<MomentumNavButtonProgressProvider>(Lifetime::Singleton)
        .As<INavButtonProgressProvider, IInitializable>();
    builder.Register<MomentumNavButtonAvailabilityProvider>(Lifetime::Singleton)
        .As<INavButtonAvailabilityProvider, INavButtonTimerProvider, IInitializable>();
    builder.Register<MomentumNavButtonClickAction>(Lifetime::Singleton).As<INavButtonClickAction>();
    builder.Register<MomentumFeatureProgressionTracker>(Lifetime::Singleton).As<IInitializable>();
    builder.RegisterInstance(std::make_shared<const NavButtonId>(NavButtonId::momentum));
    builder.RegisterInstance(std::make_shared<const NavButtons::NavButtonFlyingTarget>(SkuId::MomentumToken));
    ExitRoundConfirmation::RegisterExitRoundContent<MomentumExitRoundContentProvider>(builder);
    RegisterViewController<NavButtons::NavButtonController, NavButtons::NavButtonView>(builder);
    RegisterCheatsTab<MomentumCheatsTabHandler>(builder);
}

void MomentumFeatureScopeController::OnStart() {
    // Comes before the base start, so that the token is known before anything in the scope can use
    // it. Holding the registration as a disposable ties it to this controller. The state's id
    // doubles as the token's partition.
    AddDisposable(_skus->RegisterSku(SkuId::MomentumToken, MomentumFeatureState::Id));
    ScopedControllerWithResultBase::OnStart();
}

Task<> MomentumFeatureScopeController::FlowAsync(CancellationToken token) {
    // Runs beside the feature controller and isn't waited for. Only the end of the controller
    // below completes the flow.
    Forget(ExecuteAndWaitResultAsync<NavButtonHostController>(NavButtons::WidgetTemplate, token), Log, token);
    co_await ExecuteAndWaitResultAsync<MomentumFeatureController>(token);
    Complete();
}

}  // namespace Kavo::Features::Momentum
