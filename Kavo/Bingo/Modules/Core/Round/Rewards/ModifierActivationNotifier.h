#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

namespace Kavo::Bingo::Round {

// Publishes a ModifierActivatedEvent when a daub activates a modifier on its cell, with the number of cells that this
// will daub. The power-ups' modules daub them.
class ModifierActivationNotifier final : public Object {
public:
    ModifierActivationNotifier(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IRoundDataService> roundDataService)
        : _roomEventBus(std::move(roomEventBus)), _roundDataService(std::move(roundDataService)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    int GetDaubsApplied(BingoCards::ModifierType type, int experienceId) const;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IRoundDataService> _roundDataService;
    BingoCards::BingoCardList _cards;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
