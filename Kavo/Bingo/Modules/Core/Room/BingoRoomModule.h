#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::Room {

// The services that every room has, whatever its modules: the event bus, the sounds, the start of the modules and the
// end of the round.
class BingoRoomModule final : public ModuleBase<BingoRoomModule> {
public:
    static constexpr auto Id = "bingo_room";
    static constexpr auto Type = ModuleType::Core;
    static bool IsActiveIn(const RoomModulesDataModel&) { return true; }
    // Registers the services in the room's scope.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Room
