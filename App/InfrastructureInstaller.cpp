#include "App/InfrastructureInstaller.h"

#include "Kavo/Core/Network/NetworkInstaller.h"

#include "Kavo/Core/FileSystem/FileSystemInstaller.h"
#include "Kavo/Core/UserService/UserServiceInstaller.h"

namespace App {

// Laid out as FeaturesInstaller: a line that is still a comment is replaced where it stands.
void InfrastructureInstaller::Install(ContainerBuilder& builder) {
    // builder.Register<DeletedAccountHandler>(…).As<IDeletedAccountHandler>();

    // builder.Register<CrashReportUserScopeHandler>(…);

    builder.Install<FileSystemInstaller>();

    builder.Install<NetworkInstaller>();

    builder.Install<UserServiceInstaller>();

    // builder.Install<LoginInstaller>();

    // builder.Install<AccountsInstaller>();

    // builder.Install<AccountsFeatureInstaller>();

    // builder.Install<EventStreamInstaller>();

    // builder.Install<AppExitMonitoringInstaller>();

    // builder.Install<MessagingInstaller>();

    // builder.Register<OnlineSessionService>(…).As<IOnlineSessionService>();

    // builder.RegisterInstance(ApplicationInfo)
}

}  // namespace App
