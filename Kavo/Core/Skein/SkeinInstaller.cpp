#include "Kavo/Core/Skein/SkeinInstaller.h"

#include "Kavo/Core/Messaging/ClientHosting.h"
#include "Kavo/Core/Skein/SkeinService.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Core {

using namespace ::Skein::V6;

void SkeinInstaller::Install(ContainerBuilder& builder) {
    builder.Register<SkeinClientObserver>(Lifetime::Singleton);
    // The game's servers know the player by his session, as all others do.
    builder.RegisterFactory<SkeinClientFactory>([](Resolver& scope) {
        return Make<SkeinClientFactory>(
            HostClients(scope, "SKEINv6", scope.Resolve<UserService::AuthorizedHttpServiceDecorator>()));
    });
    builder.Register<SkeinService>(Lifetime::Singleton);
}

}  // namespace Kavo::Core
