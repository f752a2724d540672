#include "Kavo/Core/Messaging/MessagingInstaller.h"

#include "Base/SystemClock.h"
#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Core/Messaging/ConnectionTracker.h"
#include "Kavo/Core/Messaging/MessagingService.h"
#include "Kavo/Core/Messaging/OnlineSessionService.h"
#include "Kavo/Core/Network/NetworkStatusMonitor.h"
#include "Libraries/Corbel.V6/Logging/AnnaloTarget.h"
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Core {

using namespace ::Messaging::V6;

// For the matching. The token is the session's, and given out on the main thread.
static GetMatchingParameters SessionOf(Ref<UserService::IAuthorizationFacade> authorization) {
    return [authorization = std::move(authorization)](CancellationToken token) {
        return [](Ref<UserService::IAuthorizationFacade> facade,
                  CancellationToken cancelled) -> Task<OrderedMap<std::string, std::string>> {
            auto session = co_await Attached(facade->GetSessionTokenAsync(), std::move(cancelled));
            co_return OrderedMap<std::string, std::string>{{"sessionToken", std::move(session)}};
        }(authorization, std::move(token));
    };
}

static Ref<MessagingClientFactory> CreateClientFactory(Resolver& scope) {
    ClientHost host{
        .Log = {.Scope = "Messaging",
                .Level = Corbel::V6::LogLevel::Error,
                .Targets = {std::make_shared<AnnaloTarget>()}},
        // Sockets answer by real time, in stepped runs too.
        .Clock = Make<SystemClock>(),
        .Delays = Make<Delays>(),
        .WebSockets = std::make_shared<EngineWebSocketFactory>(std::make_shared<NullWebSocketProxyProvider>()),
        .Http = scope.Resolve<Veltrano::Http::IHttpService>(),
        .Network = scope.Resolve<INetworkStateMonitor>(),
        .Application = scope.Resolve<IApplicationStateMonitor>()};
    return Make<MessagingClientFactory>(std::move(host), scope.Resolve<UserService::AuthorizedHttpServiceDecorator>(),
                                        SessionOf(scope.Resolve<UserService::IAuthorizationFacade>()));
}

void MessagingInstaller::Install(ContainerBuilder& builder) {
    builder.RegisterFactory<MessagingClientFactory>(&CreateClientFactory);
    builder.Register<MessagingService>(Lifetime::Singleton).As<IMessagingService>();
    builder.Register<ConnectionTracker>(Lifetime::Singleton);
    builder.OnBuilt([](Resolver& scope) { scope.Resolve<ConnectionTracker>(); });
    builder.Register<OnlineSessionService>(Lifetime::Singleton).As<IOnlineSessionService>();
}

}  // namespace Kavo::Core
