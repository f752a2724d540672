/*
 * Resolves services from the app scope and starts them one by one: first those that listen to
 * logins, then the login, then messaging, network and the others, and last a controller of its
 * own. OnStop disposes of two of them in the reverse order of their start.
 */
#include "App/InfrastructureController.h"

#include "Kavo/Core/Attribution/AppsFlyerService.h"
#include "Kavo/Core/CrashReporting/CrashReportUserScopeHandler.h"
#include "Kavo/Core/LocalNotifications/UserRetentionLocalNotificationHandler.h"
#include "Kavo/Core/Login/IDeletedAccountHandler.h"
#include "Kavo/Core/Login/LoginService.h"
#include "Kavo/Core/Messaging/OnlineSessionService.h"
#include "Kavo/Core/Network/NetworkStatusMonitor.h"
#include "Kavo/Core/Settings/ISettingsService.h"
#include "Kavo/Features/Accounts/AutoLinkAccountsController.h"
#include "Kavo/Features/HardDeprecation/HardDeprecationHandler.h"

namespace App {

// The order and the empty lines are as in FeaturesInstaller.
void InfrastructureController::OnStart() {
    ControllerWithResultBase::OnStart();

    // Services that listen to logins have to start before the login.
    _scope->Resolve<IDeletedAccountHandler>()->Start();

    _scope->Resolve<Kavo::Features::HardDeprecation::HardDeprecationHandler>()->Start();

    _scope->Resolve<CrashReportUserScopeHandler>()->Start();

    // Only begins the login. The services below start without waiting for its end, and the token
    // ties it to the life of this controller.
    _scope->Resolve<LoginService>()->StartLogin(LifetimeToken());

    _scope->Resolve<IMessagingService>()->Start();

    _scope->Resolve<NetworkStatusMonitor>()->Initialize();

    _scope->Resolve<OnlineSessionService>()->Initialize();

    _scope->Resolve<ISettingsService>()->Initialize();

    _scope->Resolve<UserRetentionLocalNotificationHandler>()->Initialize();

    _scope->Resolve<IAppsFlyerService>()->Initialize(LifetimeToken());

    Execute<Kavo::Features::Accounts::AutoLinkAccountsController>();
}

void InfrastructureController::OnStop() {
    // Started after the network monitor and so ended before it. The base stops last, as it started
    // first.
    _scope->Resolve<OnlineSessionService>()->Dispose();

    _scope->Resolve<NetworkStatusMonitor>()->Dispose();

    ControllerWithResultBase::OnStop();
}

}  // namespace App
