#include "Kavo/Features/Lobby/Screen/LobbyScreenView.h"

namespace Kavo::Features::Lobby {

COMPONENT(LobbyScreenView);

}  // namespace Kavo::Features::Lobby
