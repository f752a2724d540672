#pragma once

namespace Kavo::Features::Lobby {

// What the lobby has for all of the app, also while it is away. Its screen has a scope of its own.
struct LobbyInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Lobby
