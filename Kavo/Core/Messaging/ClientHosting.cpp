/*
 * Supplies the connection clients with what they need from the game, and waits for them when they
 * end. Each call of HostClients() makes its own clock, delays and socket factory, while the
 * network and application monitors come from the scope and HTTP from the caller.
 */
#include "Kavo/Core/Messaging/ClientHosting.h"

#include <thread>

#include "Base/SystemClock.h"
#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Core/Network/NetworkStatusMonitor.h"
#include "Libraries/Corbel.V6/Logging/AnnaloTarget.h"
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"

namespace Kavo::Core {

using namespace Corbel::V6;

ClientHost HostClients(Resolver& scope, std::string logScope, Ref<Veltrano::Http::IHttpService> http) {
    return {.Log = {.Scope = std::move(logScope),
                    .Level = Corbel::V6::LogLevel::Error,
                    .Targets = {std::make_shared<AnnaloTarget>()}},
            .Clock = Make<SystemClock>(),
            .Delays = Make<Delays>(),
            .WebSockets = std::make_shared<EngineWebSocketFactory>(std::make_shared<NullWebSocketProxyProvider>()),
            .Http = std::move(http),
            .Network = scope.Resolve<INetworkStateMonitor>(),
            .Application = scope.Resolve<IApplicationStateMonitor>()};
}

// Gives the client a millisecond in each frame, because frames of a stepped run take no time.
Task<> EndClient(Ref<ClientBase> client) {
    auto ending = client->DisposeAsync();
    while (!ending.IsFinished()) {
        // The sleep runs on a worker, so the main thread goes on drawing frames. The loop then
        // returns to the main thread before it looks at the task again.
        co_await Workers::Run([] { std::this_thread::sleep_for(std::chrono::milliseconds(1)); });
        co_await MainThread();
    }
}

}  // namespace Kavo::Core
