#pragma once

namespace Kavo::Features::Lobby {

// Registers what the lobby does for all of the app, also while it isn't shown. Its screen has a scope of its own.
struct LobbyInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Lobby
