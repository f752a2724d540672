#pragma once

namespace Kavo::Features::Lobby {

// The popup before a round, and the way from there into the round.
struct RoomSelectInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Lobby
