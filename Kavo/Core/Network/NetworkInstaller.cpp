/*
 * Puts the network classes into the container and decides which HTTP service each user gets.
 * Libraries that ask for IHttpService get a plain one from the factory, while HttpClient is built
 * on the authorized decorator.
 */
#include "Kavo/Core/Network/NetworkInstaller.h"

#include "Kavo/Core/Network/HttpClient.h"
#include "Kavo/Core/Network/HttpServiceFactory.h"
#include "Kavo/Core/Network/NetworkStatusMonitor.h"
#include "Kavo/Core/Network/WebPages.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Core {

void NetworkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<HttpServiceFactory>(Lifetime::Singleton);
    // Sends requests without the player's authorization. A library that disposes its service gets one of its own from
    // the factory.
    builder.RegisterFactory<IHttpService>(
        [](Resolver& scope) { return scope.Resolve<HttpServiceFactory>()->Create(); });
    // NetworkStateMonitor needs this one by its own type and HttpClient as INetworkAvailability.
    // As a singleton it gives both the same polled status.
    builder.Register<NetworkStatusMonitor>(Lifetime::Singleton).As<INetworkAvailability>();
    builder.Register<NetworkStateMonitor>(Lifetime::Singleton).As<INetworkStateMonitor>();
    builder
        .RegisterFactory<HttpClient>([](Resolver& scope) {
            // Resolving IHttpService here instead would compile too, but send the player's
            // requests without authorization.
            return Make<HttpClient>(scope.Resolve<UserService::AuthorizedHttpServiceDecorator>(),
                                    scope.Resolve<INetworkAvailability>(), scope.Resolve<ILoginStateProvider>());
        })
        .As<IHttpClient>();
    builder.Register<WebPages>(Lifetime::Singleton);
}

}  // namespace Kavo::Core
