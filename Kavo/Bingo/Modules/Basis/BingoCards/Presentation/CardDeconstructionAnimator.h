#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoShowAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"

namespace Kavo::Bingo::BingoCards {

// Clears the cells of a card that has won its last bingo, one by one. In a room each of the six orders comes once
// before any comes again.
class CardDeconstructionAnimator final : public Object, public ICardDeconstructionAnimator {
public:
    explicit CardDeconstructionAnimator(Ref<Room::IBingoRoomEventBus> roomEventBus);
    Task<> HideCellsAsync(Ref<IBingoCard> card, CancellationToken token) override;

private:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    std::vector<std::size_t> _order;
    std::size_t _pointer;
};

}  // namespace Kavo::Bingo::BingoCards
