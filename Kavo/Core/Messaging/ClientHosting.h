#pragma once

#include "Libraries/Corbel.V6/Clients/ClientKit.h"

namespace Kavo::Core {

// Helpers for all clients that keep a connection to a server: messages, game sessions.

// What a client that keeps a connection needs of the game. The client goes by real time, in stepped runs too, as
// sockets do. Only its errors reach the game's log, under `logScope`.
Corbel::V6::ClientHost HostClients(Resolver& scope, std::string logScope, Ref<Veltrano::Http::IHttpService> http);

// Ends a service's client. The game doesn't end before the client's thread does.
Task<> EndClient(Ref<Corbel::V6::ClientBase> client);

}  // namespace Kavo::Core
