/*
 * Builds the user service library in a container of its own and offers chosen services of it to
 * the game. BuildContainer gathers what the library needs from the game's scope, loads the
 * library's modules and wraps its authorization facade. Install registers that function under a
 * key, and each promotion names the same key.
 */
#include "Kavo/Core/UserService/UserServiceInstaller.h"

#include "Engine/Host/Device.h"
#include "Kavo/Core/Attribution/AppsFlyerInstaller.h"
#include "Kavo/Core/Login/AuthorizationFailureSource.h"
#include "Kavo/Core/Network/HttpServiceFactory.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/UserService/AppStateBeatwellMonitor.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/UserService/DeviceInfoProvider.h"
#include "Kavo/Core/UserService/UserInfoProvider.h"
#include "Kavo/Core/Utility/PromoteFromIoC.h"
#include "Libraries/Halcy.PersistentStorage/PersistentStorage.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"
#include "Libraries/UserService/Builder/RegistrationModules.h"
#include "Libraries/UserService/Builder/UserServiceModule.h"
#include "Libraries/UserService/IAuthorizationContextProvider.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/IRegistrationFacade.h"
#include "Libraries/UserService/IUserServiceFacade.h"
#include "Libraries/Weavel/ContainerBuilder.h"

namespace Kavo::Core {

using namespace UserService;

// Runs as a factory, so all that it resolves from the scope has to be registered in the game's
// container by the time it is called, not when Install runs.
static Ref<IContainer> BuildContainer(Resolver& scope) {
    const auto clock = scope.Resolve<IClock>();
    Weavel::ContainerBuilder builder;
    // ClientInfoProvider is created through the scope, which supplies its attribution and link
    // providers. The providers for the user and the device take no arguments and are simply made.
    UserServiceModule({.BaseUrl = scope.Resolve<IServerConfig>()->HalcyBaseUrl(),
                       .InstallationTokenStorageKey = "InstallationTokenStorageKey",
                       .HttpService = scope.Resolve<HttpServiceFactory>()->Create(),
                       .ClientInfo = scope.Create<ClientInfoProvider>(),
                       .UserInfo = Make<UserInfoProvider>(),
                       .DeviceInfo = Make<DeviceInfoProvider>(),
                       .SecureStorage = scope.Resolve<SecureStorage::ISecureStorage>(),
                       .PersistentStorage = Make<Halcy::PersistentStorage::PersistentStorage>(
                           Device().DataFolder(), scope.Resolve<Halcy::FileSystem::IFileSystem>()),
                       .Clock = clock})
        .Load(builder);
    // The names differ between the modules: Apple's ends in "-ios" and Facebook's is just
    // "mobile", so one shared constant can't replace them.
    GoogleRegistrationModule("kavo-mobile").Load(builder);
    GooglePlayGamesRegistrationModule("kavo-mobile").Load(builder);
    AppleRegistrationModule("kavo-mobile-ios").Load(builder);
    AppleGameCenterRegistrationModule("kavo-mobile").Load(builder);
    FacebookRegistrationModule("mobile", false).Load(builder);
    // The failure source is resolved from the game's scope and captured, because the decorator
    // itself is only handed the library's container, where this function registers no such source.
    builder.RegisterDecorator<IAuthorizationFacade>(
        [failures = scope.Resolve<AuthorizationFailureSource>()](IContainer&, Ref<IAuthorizationFacade> inner) {
            return Make<ObservingAuthorizationFacade>(std::move(inner), failures);
        });
    return builder.Build();
}

void UserServiceInstaller::Install(ContainerBuilder& builder) {
    builder.Install<AppsFlyerInstaller>();
    // A singleton, because the decorator in the library's container and the game's own classes
    // have to share one source.
    builder.Register<AuthorizationFailureSource>(Lifetime::Singleton);
    builder.RegisterFactory<IContainer>(&BuildContainer).Keyed(Container);
    // A service of the library that has no line here stays in the inner container. A class of the
    // game that needs another one needs another promotion.
    PromoteFromIoC<IUserServiceFacade>(builder, Container);
    PromoteFromIoC<IAuthorizationContextProvider>(builder, Container);
    PromoteFromIoC<IAuthorizationFacade>(builder, Container);
    PromoteFromIoC<AuthorizedHttpServiceDecorator>(builder, Container);
    PromoteFromIoC<IRegistrationFacade>(builder, Container);
    PromoteFromIoC<IClientInfo>(builder, Container);
    PromoteFromIoC<IDeviceInfoProvider>(builder, Container);
    PromoteFromIoC<IInstallationTokenProvider>(builder, Container);
    builder.Register<AppStateBeatwellMonitor>(Lifetime::Singleton).As<IInitializable>();
}

}  // namespace Kavo::Core
