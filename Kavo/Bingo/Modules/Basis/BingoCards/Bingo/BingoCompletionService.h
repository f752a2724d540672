#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"

namespace Kavo::Bingo::BingoCards {

struct BingoCompletionResult {
    BingoPatternList PreviousPatterns;
    int PreviousBingoCount = 0;
    int CompletedBingoCount = 0;
    // True if the card has no bingos left to win.
    bool IsLastBingo = false;
};

// A step of IBingoService. Call that one: this alone neither shows nor claims a bingo.
class IBingoCompletionService {
public:
    virtual ~IBingoCompletionService() = default;
    // Records the patterns on the card, and publishes a BingoReceivedEvent for each bingo that this adds.
    virtual BingoCompletionResult Complete(IBingoCard& card, const BingoPatternList& patterns) = 0;
};

class BingoCompletionService final : public Object, public IBingoCompletionService {
public:
    explicit BingoCompletionService(Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _roomEventBus(std::move(roomEventBus)) {}
    BingoCompletionResult Complete(IBingoCard& card, const BingoPatternList& patterns) override;

private:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
};

}  // namespace Kavo::Bingo::BingoCards
