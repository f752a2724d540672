#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::BingoCards {

// Runs a controller for each card, with the card as its argument. For modules that do the same on each card:
//
//     Room::StartWithModule<BingoCards::EachCardController<XToGoCardController>, IXToGoInfoProvider>(builder);
template <class TCardController>
class EachCardController final : public Room::ModuleControllerBase {
public:
    explicit EachCardController(Ref<Room::IBingoRoomEventBus> roomEventBus) : _roomEventBus(std::move(roomEventBus)) {}

private:
    void OnStart() override {
        Room::ModuleControllerBase::OnStart();
        UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(this, &EachCardController::OnCardsReady));
    }
    void OnCardsReady(const Room::CardsReadyEvent& event) {
        static const ClassLogger Log("EachCardController");
        for (const auto& card : event.Cards) {
            Forget(ExecuteAndWaitResultAsync<TCardController>(card, LifetimeToken()), Log, LifetimeToken());
        }
    }

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
};

}  // namespace Kavo::Bingo::BingoCards
