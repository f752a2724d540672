#pragma once

namespace Kavo::Features::Room {

// The services of all rooms. They outlive each visit.
struct RoomInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Room
