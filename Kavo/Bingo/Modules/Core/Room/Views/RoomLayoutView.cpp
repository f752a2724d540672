/*
 * Applies COMPONENT to RoomLayoutView, whose methods are all defined inline.
 */
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"

namespace Kavo::Bingo::Room {

COMPONENT(RoomLayoutView);

}  // namespace Kavo::Bingo::Room
