#pragma once

namespace Kavo::Core {

// The player's session: the library of that name, wired for the game in a container of its own. Offers what the game
// takes out of it. Needs the network, an IServerConfig, an ISecureStorage and an IAttributionClient.
struct UserServiceInstaller {
    static constexpr auto Container = "UserService";

    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
