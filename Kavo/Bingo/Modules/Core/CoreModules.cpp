#include "Kavo/Bingo/Modules/Core/Room/BingoRoomModule.h"
#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModule.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/BingoRoundFtueModule.h"
#include "Kavo/Bingo/Modules/ModuleLists.h"

namespace Kavo::Bingo {

// A line that is still a comment waits for its module, which replaces it where it stands.
ModuleList CoreModules() {
    return {
        Make<Room::BingoRoomModule>(),

        Make<Round::BingoRoundModule>(),

        Make<Round::BingoRoundFtueModule>(),
    };
}

}  // namespace Kavo::Bingo
