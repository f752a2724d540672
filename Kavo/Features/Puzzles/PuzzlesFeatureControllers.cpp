/*
 * Sets up and runs what the event needs while it is on. Install registers the services of the
 * event's button and its analytics, OnStart registers the token, and FlowAsync starts the button
 * and then waits for PuzzlesFeatureController. That controller activates the run service when it
 * starts and deactivates it when it stops. Once it finishes, the whole scope completes.
 */
#include "Kavo/Features/Puzzles/PuzzlesFeatureControllers.h"

#include "Kavo/Core/Presentation/NavButtons/NavButtonHostController.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/Puzzles/Cheats/PuzzlesCheatsTabHandler.h"
#include "Kavo/Features/Puzzles/PuzzlesNavButton.h"

namespace Kavo::Features::Puzzles {

static const ClassLogger Log("PuzzlesFeatureScopeController");

void PuzzlesFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    _run->Activate();
}

void PuzzlesFeatureController::OnStop() {
    // The reverse of OnStart: the run service is deactivated before the base class stops.
    _run->Deactivate();
    ControllerWithResultBase::OnStop();
}

void PuzzlesFeatureScopeController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "puzzles");
    builder.Register<PuzzlesRulesPopupAssetHandler>(Lifetime::Singleton).As<NavButtons::INavButtonAssetsProvider>();
    builder.Register<PuzzlesProgressProvider>(Lifetime::Singleton).As<INavButtonProgressProvider>();
    // One instance serves all three interfaces, so the button's availability and its timer come
    // from the same object.
    builder.Register<PuzzlesNavButtonAvailabilityProvider>(Lifetime::Singleton)
        .As<INavButtonAvailabilityProvider, INavButtonTimerProvider, IInitializable>();
    builder.Register<PuzzlesNavButtonClickAction>(Lifetime::Singleton).As<INavButtonClickAction>();
    builder.Register<PuzzlesFeatureProgressionTracker>(Lifetime::Singleton).As<IInitializable>();
    builder.RegisterInstance(std::make_shared<const NavButtonId>(NavButtonId::puzzles));
    builder.RegisterInstance(std::make_shared<const NavButtons::NavButtonFlyingTarget>(SkuId::PuzzlesToken));
    RegisterViewController<NavButtons::NavButtonController, NavButtons::NavButtonView>(builder);
    RegisterCheatsTab<PuzzlesCheatsTabHandler>(builder);
}

void PuzzlesFeatureScopeController::OnStart() {
    // Registered before the base class starts, so that the token is known to whatever starts
    // there. The registration is released together with this controller.
    AddDisposable(_skus->RegisterSku(SkuId::PuzzlesToken, PuzzlesFeatureState::Id));
    ScopedControllerWithResultBase::OnStart();
}

Task<> PuzzlesFeatureScopeController::FlowAsync(CancellationToken token) {
    // The button is not awaited, because it has to run beside the feature: waiting here would hold
    // back the activation of the run service.
    Forget(ExecuteAndWaitResultAsync<NavButtonHostController>(NavButtons::WidgetTemplate, token), Log, token);
    co_await ExecuteAndWaitResultAsync<PuzzlesFeatureController>(token);
    Complete();
}

}  // namespace Kavo::Features::Puzzles
