/*
 * Gathers the registrations of the basic services in one container: two handlers directly, the
 * rest through the installers of the single areas. Nothing is started here;
 * InfrastructureController resolves and starts services from the app scope later.
 */
#include "App/InfrastructureInstaller.h"

#include "Kavo/Core/Network/NetworkInstaller.h"

#include "Kavo/Core/Accounts/AccountsInstaller.h"
#include "Kavo/Core/Analytics/EventStreamInstaller.h"
#include "Kavo/Core/AppExit/AppExitMonitoring.h"
#include "Kavo/Core/CrashReporting/CrashReportUserScopeHandler.h"
#include "Kavo/Core/FileSystem/FileSystemInstaller.h"
#include "Kavo/Core/Login/DeletedAccountHandler.h"
#include "Kavo/Core/Login/LoginInstaller.h"
#include "Kavo/Core/Messaging/MessagingInstaller.h"
#include "Kavo/Core/UserService/UserServiceInstaller.h"
#include "Kavo/Core/UserState/UserStateInstaller.h"
#include "Kavo/Features/Accounts/AccountsFeatureInstaller.h"

namespace App {

// The order and the empty lines are as in FeaturesInstaller.
void InfrastructureInstaller::Install(ContainerBuilder& builder) {
    // InfrastructureController asks for the interface, not the class. As a singleton, the handler
    // started there is the same one that others in the scope get.
    builder.Register<DeletedAccountHandler>(Lifetime::Singleton).As<IDeletedAccountHandler>();

    // Registered without an interface, so it is resolved by its own type.
    builder.Register<CrashReportUserScopeHandler>(Lifetime::Singleton);

    builder.Install<FileSystemInstaller>();

    builder.Install<NetworkInstaller>();

    builder.Install<UserServiceInstaller>();

    builder.Install<LoginInstaller>();

    builder.Install<UserStateInstaller>();

    builder.Install<AccountsInstaller>();

    builder.Install<Kavo::Features::Accounts::AccountsFeatureInstaller>();

    builder.Install<EventStreamInstaller>();

    builder.Install<AppExitMonitoringInstaller>();

    builder.Install<MessagingInstaller>();
}

}  // namespace App
