/*
 * Clears a card by shrinking its cells one after the other in one of six fixed orders. The
 * constructor shuffles the orders and picks a random start, and each clearing that gets past its
 * checks moves on to the next. A clearing waits, announces itself on the room's event bus, checks
 * the cell count and then starts one tween per cell. The tweens run on their own, so the task can
 * end before the last cell is gone.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/CardDeconstructionAnimator.h"

#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Core/Utility/RandomUtils.h"

namespace Kavo::Bingo::BingoCards {

// One cell takes 0.2 s, half to grow and half to shrink, while the next starts after 0.016 s, so
// about a dozen cells move at once. The 25th starts nominally 24 * 0.016 = 0.384 s after the
// first.
static constexpr double DeconstructCellsDurationSeconds = 0.2;
static constexpr double DeconstructCellsDelaySeconds = 0.45;
static constexpr double DeconstructCellsBetweenDelaySeconds = 0.016;

// The orders in which the cells disappear: by rows, by columns, to and fro, corners first, in a spiral, and strewn.
static constexpr std::array<std::array<std::size_t, 25>, 6> DeconstructionSequences{{
    {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24},
    {0, 5, 10, 15, 20, 1, 6, 11, 16, 21, 2, 7, 12, 17, 22, 3, 8, 13, 18, 23, 4, 9, 14, 19, 24},
    {0, 1, 2, 3, 4, 9, 8, 7, 6, 5, 10, 11, 12, 13, 14, 19, 18, 17, 16, 15, 20, 21, 22, 23, 24},
    {0, 4, 24, 20, 5, 1, 3, 9, 19, 23, 21, 15, 10, 6, 2, 8, 14, 18, 22, 16, 11, 7, 13, 17, 12},
    {0, 1, 2, 3, 4, 9, 14, 19, 24, 23, 22, 21, 20, 15, 10, 5, 6, 7, 8, 13, 18, 17, 16, 11, 12},
    {12, 7, 19, 3, 21, 0, 14, 5, 23, 1, 17, 8, 4, 20, 2, 11, 6, 18, 10, 22, 9, 13, 15, 24, 16},
}};

CardDeconstructionAnimator::CardDeconstructionAnimator(Ref<Room::IBingoRoomEventBus> roomEventBus)
    : _roomEventBus(std::move(roomEventBus)) {
    Random random;
    for (std::size_t i = 0; i < DeconstructionSequences.size(); i++) {
        _order.push_back(i);
    }
    RandomUtils::Shuffle(_order, random);
    // With six orders and a start at 4, the places used are 4, 5, 0, 1, 2, 3, then 4 again.
    _pointer = static_cast<std::size_t>(random.Next(static_cast<int>(_order.size())));
}

Task<> CardDeconstructionAnimator::HideCellsAsync(Ref<IBingoCard> card, CancellationToken token) {
    // Cancelled during this pause, the clearing ends before the event is published and before an
    // order is used up.
    if (!co_await Quietly(Delay(DeconstructCellsDelaySeconds, token))) {
        co_return;
    }
    _roomEventBus->Publish(Room::CardClearingEvent{card->Id()});
    auto cells = card->View()->CellsViews();
    const auto& sequence = DeconstructionSequences[_order[_pointer]];
    // Positions of the order index the cells directly, so another count could read past the end.
    // The order isn't used up in this case.
    if (cells.size() != sequence.size()) {
        ErrorHandler::Report(
            Errors::Bingo::BingoCards::DeconstructionSequenceMismatchError,
            Text::Format(
                "Deconstruction sequence length does not match cells count. Cells count: {0}, sequence length: {1}",
                cells.size(), sequence.size()));
        co_return;
    }
    _pointer = (_pointer + 1) % _order.size();
    for (auto position : sequence) {
        const auto& cell = cells[position];
        if (!cell || token.IsCancelled()) {
            co_return;
        }
        auto object = Handle<SceneObject>(&cell->CellTransform()->Owner());
        Sequence()
            .Append(Tween::Scale(object, 1.2f, DeconstructCellsDurationSeconds / 2).Eased(Ease::OutSine))
            .Append(Tween::Scale(object, 0, DeconstructCellsDurationSeconds / 2).Eased(Ease::InSine))
            .Call([object] { object->SetActive(false); })
            .LinkTo(object);
        // A cancelled pause doesn't throw; the check at the top of the next pass ends the loop.
        co_await Quietly(Delay(DeconstructCellsBetweenDelaySeconds, token));
    }
}

}  // namespace Kavo::Bingo::BingoCards
