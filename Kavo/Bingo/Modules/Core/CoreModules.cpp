/*
 * Lists the core modules for the room, the round and BingoRoundFtueModule, and makes new ones with
 * each call.
 */
#include "Kavo/Bingo/Modules/Core/Room/BingoRoomModule.h"
#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModule.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/BingoRoundFtueModule.h"
#include "Kavo/Bingo/Modules/ModuleLists.h"

namespace Kavo::Bingo {

ModuleList CoreModules() {
    return {
        Make<Room::BingoRoomModule>(),

        Make<Round::BingoRoundModule>(),

        Make<Round::BingoRoundFtueModule>(),
    };
}

}  // namespace Kavo::Bingo
