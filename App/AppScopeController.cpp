/*
 * Builds the app scope and runs one turn of the app in it. Install() fills the scope, OnStart()
 * applies a pending wipe first, and FlowAsync() then awaits the restore of an account and the
 * startup flow, with the other controllers running beside them. A restart, asked for through
 * Execute(), completes the turn; a failed start or the loss of screens or popups fails it.
 */
#include "App/AppScopeController.h"

#include "App/FeaturesController.h"
#include "App/FeaturesInstaller.h"
#include "App/InfrastructureController.h"
#include "App/ScreenHostController.h"
#include "App/StartupFlowController.h"
#include "Kavo/Cheats/AutomationCommandsInstaller.h"
#include "Kavo/Cheats/OverlayCheatsInstaller.h"
#include "Kavo/Core/Analytics/AppLoadingTechAnalyticsReporter.h"
#include "Kavo/Core/CheatSystem/CheatsInstaller.h"
#include "Kavo/Core/Controllers/PopupsInstaller.h"
#include "Kavo/Core/Controllers/RootPopupController.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Accounts/Restore/PendingRestoreController.h"
#include "Kavo/Features/Dev/BuildEnvironmentOverlay.h"
#include "Kavo/Features/HardDeprecation/Cheats/HardDeprecationCheats.h"

namespace App {

using namespace Kavo::Features;

static const ClassLogger Log("AppScopeController");

void AppScopeController::Install(ContainerBuilder& builder) {
    builder.Install<CoreInstaller>();

    builder.Register<AppLaunchCounter>(Lifetime::Singleton).As<IAppLaunchCounter>();
    builder.Register<AppLoadingTechAnalyticsReporter>(Lifetime::Singleton).As<IAppLoadingTechAnalyticsReporter>();
    builder.OnBuilt([](Resolver& scope) { scope.Resolve<IAppLoadingTechAnalyticsReporter>()->Begin(); });
    // The controller is itself the restart command, so whoever executes it from this scope ends
    // this very turn.
    builder.RegisterInstance(Self(this)).As<IAppRestartCommand>();
    builder.Register<ScreenNavigationService>(Lifetime::Transient);
    builder.Register<ScreenStateHolder>(Lifetime::Singleton);
    builder.Install<PopupsInstaller>();

    builder.Install<FeaturesInstaller>();
    // Without tools none of this is registered; the build label needs PanelAndBuild on top. The
    // automation commands below don't depend on it.
    if (_tools) {
        builder.Install<DeveloperPanelInstaller>();
        builder.Install<Kavo::Cheats::OverlayCheatsInstaller>();
        builder.Install<Kavo::Features::HardDeprecation::HardDeprecationCheatsInstaller>();
        if (*_tools == DeveloperTools::PanelAndBuild) {
            builder.Register<Kavo::Features::Dev::BuildEnvironmentLabel>(Lifetime::Singleton).As<IInitializable>();
        }
    }
    builder.Install<Kavo::Cheats::AutomationCommandsInstaller>();
}

void AppScopeController::OnStart() {
    // The wipe has to come before the new scope opens the store.
    AppStorage::ApplyPendingUserDataWipe();
    ScopedControllerWithResultBase::OnStart();
}

Task<> AppScopeController::FlowAsync(CancellationToken token) {
    // Settled() turns a failure into a value, so it can be reported here before Rethrow() passes
    // it on to end the turn.
    auto start = co_await Settled(StartGameAsync(std::move(token)));
    if (start.IsFailed()) {
        ErrorHandler::Report(Errors::App::StartFailedError, "Error start AppScopeController", start.Error());
    }
    start.Rethrow();
}

// The controllers that this doesn't await run until the app restarts or ends.
Task<> AppScopeController::StartGameAsync(CancellationToken token) {
    Forget(ExecuteAndWaitResultAsync<TransitionScreenController>(token), Log, token);
    // A pending change of the account comes first, before anything logs in.
    co_await ExecuteAndWaitResultAsync<Accounts::PendingRestoreController>(token);
    // Its failure is merely logged and the game goes on, whereas the two hosts below end the turn
    // through OnHostFailed().
    Forget(ExecuteAndWaitResultAsync<InfrastructureController>(token), Log, token);
    Forget(ExecuteAndWaitResultAsync<ScreenHostController>(token), this, &AppScopeController::OnHostFailed);
    Forget(ExecuteAndWaitResultAsync<RootPopupController>(token), this, &AppScopeController::OnHostFailed);
    co_await ExecuteAndWaitResultAsync<StartupFlowController>(token);
    // Not reached if the startup flow throws, so features start after a complete startup.
    Forget(ExecuteAndWaitResultAsync<FeaturesController>(token), Log, token);
}

// Ends the app, which then starts anew, because nobody can play on without screens or popups.
void AppScopeController::OnHostFailed(std::exception_ptr error) {
    LogTaskError(Log, error);
    // Needed because StartGameAsync() doesn't await the hosts, so their errors wouldn't reach
    // FlowAsync().
    Fail(std::move(error));
}

}  // namespace App
