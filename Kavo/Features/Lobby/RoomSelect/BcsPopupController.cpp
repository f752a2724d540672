#include "Kavo/Features/Lobby/RoomSelect/BcsPopupController.h"

namespace Kavo::Features::Lobby {

// There is nothing to choose yet: it leads straight into the round.
Task<> BcsPopupController::FlowAsync(CancellationToken token) {
    co_await _rooms->EnsureConfigLoadedAsync(_progress->CurrentRoomNumber(), token);
    token.ThrowIfCancelled();
    const auto target = _rooms->GetRoomTargetConfig(_progress->CurrentRoomNumber());
    _events->Publish(ScreenNavigationEvent{RoomScreenNavigationArgs{.CardCount = target.AllowedCardsCount.at(0)}});
    CloseAtOnce();
}

}  // namespace Kavo::Features::Lobby
