#include "Kavo/Core/Network/NetworkInstaller.h"

#include "Kavo/Core/Network/HttpClient.h"
#include "Kavo/Core/Network/NetworkStatusMonitor.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Core {

void NetworkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<NetworkStatusMonitor>(Lifetime::Singleton).As<INetworkAvailability>();
    builder.Register<NetworkStateMonitor>(Lifetime::Singleton).As<INetworkStateMonitor>();
    builder
        .RegisterFactory<HttpClient>([](Resolver& scope) {
            return Make<HttpClient>(scope.Resolve<UserService::AuthorizedHttpServiceDecorator>(),
                                    scope.Resolve<INetworkAvailability>());
        })
        .As<IHttpClient>();
}

}  // namespace Kavo::Core
