#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"

namespace Kavo::Bingo::BingoCards {

// Builds the cards when the round's data has arrived. If that fails, or the data makes no valid cards, the player
// leaves the round.
class BingoCardsModuleController final : public Room::ModuleControllerBase {
public:
    BingoCardsModuleController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IBingoCardsInfoProvider> infoProvider,
                               Ref<Room::IRoundExitService> roundExitService)
        : _roomEventBus(std::move(roomEventBus)),
          _infoProvider(std::move(infoProvider)),
          _roundExitService(std::move(roundExitService)) {}

protected:
    void OnStart() override;

private:
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);
    Task<> BuildCardsAsync(Ref<const Round::StartRoundDataModel> round);
    void OnCardsFailed(std::exception_ptr error);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IBingoCardsInfoProvider> _infoProvider;
    Ref<Room::IRoundExitService> _roundExitService;
};

}  // namespace Kavo::Bingo::BingoCards
