#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::Room {

// What every room has, whatever its modules: their bus, their sounds, how they are started and how the round ends.
class BingoRoomModule final : public ModuleBase<BingoRoomModule> {
public:
    static constexpr auto Id = "bingo_room";
    static constexpr auto Type = ModuleType::Core;
    static bool IsActiveIn(const RoomModulesDataModel&) { return true; }
    // The services of the room's scope.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Room
