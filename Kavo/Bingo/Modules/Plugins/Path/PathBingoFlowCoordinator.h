#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoService.h"

namespace Kavo::Bingo::Path {

struct PathMovementRequest {
    int CardId = 0;
    // Set before the card's last bingo.
    bool ShouldHideViews = false;
};

// Has the characters of a card walk before each of its bingos. The daubs of one card are handled one after the other.
class PathBingoFlowCoordinator final : public Object {
public:
    explicit PathBingoFlowCoordinator(Ref<BingoCards::IBingoService> bingoService)
        : _bingoService(std::move(bingoService)) {}

    // Raised when the characters of a card shall walk. Before the handler returns, it has to add the tasks that the
    // card's bingo and the end of the round wait for.
    Event<PathMovementRequest>& MovementRequested() { return _movementRequested; }
    // Called after each valid daub, with the patterns that it completed. Without patterns the characters only walk.
    // Patterns that the card can't win any more are dropped.
    Task<> ProcessAsync(Ref<BingoCards::IBingoCard> card, BingoCards::BingoPatternList patterns,
                        CancellationToken token);

private:
    Ref<BingoCards::IBingoService> _bingoService;
    Event<PathMovementRequest> _movementRequested;
    std::map<int, AsyncLock> _turns;  // by card
};

}  // namespace Kavo::Bingo::Path
