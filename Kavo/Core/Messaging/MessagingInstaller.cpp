/*
 * Registers the messaging services as singletons, and a factory whose clients are built from other
 * services of the container. The factory gets a callback for the session token instead of the
 * token itself, so the token is asked for each time the callback runs.
 */
#include "Kavo/Core/Messaging/MessagingInstaller.h"

#include "Kavo/Core/Messaging/ClientHosting.h"
#include "Kavo/Core/Messaging/ConnectionTracker.h"
#include "Kavo/Core/Messaging/MessagingService.h"
#include "Kavo/Core/Messaging/OnlineSessionService.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Core {

using namespace ::Messaging::V6;

// Tells the client the session's token, which it sends when it asks for a messaging server.
static GetMatchingParameters SessionOf(Ref<UserService::IAuthorizationFacade> authorization) {
    return [authorization = std::move(authorization)](CancellationToken token) {
        // The inner coroutine captures nothing and gets the facade and the token as parameters.
        // Parameters are copied into the coroutine's frame, while captures stay in the lambda
        // object, which may be gone when the coroutine resumes.
        return [](Ref<UserService::IAuthorizationFacade> facade,
                  CancellationToken cancelled) -> Task<OrderedMap<std::string, std::string>> {
            auto session = co_await Attached(facade->GetSessionTokenAsync(), std::move(cancelled));
            co_return OrderedMap<std::string, std::string>{{"sessionToken", std::move(session)}};
        }(authorization, std::move(token));
    };
}

static Ref<MessagingClientFactory> CreateClientFactory(Resolver& scope) {
    return Make<MessagingClientFactory>(HostClients(scope, "Messaging", scope.Resolve<Veltrano::Http::IHttpService>()),
                                        scope.Resolve<UserService::AuthorizedHttpServiceDecorator>(),
                                        SessionOf(scope.Resolve<UserService::IAuthorizationFacade>()));
}

void MessagingInstaller::Install(ContainerBuilder& builder) {
    builder.RegisterFactory<MessagingClientFactory>(&CreateClientFactory);
    builder.Register<MessagingService>(Lifetime::Singleton).As<IMessagingService>();
    builder.Register<ConnectionTracker>(Lifetime::Singleton);
    // Singletons are made when first resolved, so this makes the tracker exist even if nothing
    // else asks for it.
    builder.OnBuilt([](Resolver& scope) { scope.Resolve<ConnectionTracker>(); });
    builder.Register<OnlineSessionService>(Lifetime::Singleton).As<IOnlineSessionService>();
}

}  // namespace Kavo::Core
