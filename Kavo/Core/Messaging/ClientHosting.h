#pragma once

#include "Libraries/Corbel.V6/Clients/ClientKit.h"

namespace Kavo::Core {

// What the game has in common with all clients that keep a line to a server: messages, game sessions.

// They go by real time, in stepped runs too, as sockets do. Only errors reach the game's log, under that scope.
Corbel::V6::ClientHost HostClients(Resolver& scope, std::string logScope, Ref<Veltrano::Http::IHttpService> http);

// For services that end. The game doesn't end before the client's thread does.
Task<> EndClient(Ref<Corbel::V6::ClientBase> client);

}  // namespace Kavo::Core
