#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::Room {

// What every room has, whatever its modules: their bus, their sounds, and how they are started.
class BingoRoomModule final : public Object, public ICompositionModule {
public:
    void Load(ContainerBuilder& builder) override { LoadAtBootstrap(builder); }
    // The services of the room's scope.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Room
