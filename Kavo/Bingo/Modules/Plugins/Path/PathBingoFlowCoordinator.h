#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoService.h"

namespace Kavo::Bingo::Path {

struct PathMovementRequest {
    int CardId = 0;
    // Before the card's last bingo.
    bool ShouldHideViews = false;
};

// Has the characters of a card walk before each of its bingos. What happens on one card happens one after the other.
class PathBingoFlowCoordinator final : public Object {
public:
    explicit PathBingoFlowCoordinator(Ref<BingoCards::IBingoService> bingoService)
        : _bingoService(std::move(bingoService)) {}

    // Whoever moves the card tells the round inside it what to wait for.
    Event<PathMovementRequest>& MovementRequested() { return _movementRequested; }
    // After each daub. Without patterns they only walk; those that the card can't win any more are dropped.
    Task<> ProcessAsync(Ref<BingoCards::IBingoCard> card, BingoCards::BingoPatternList patterns,
                        CancellationToken token);

private:
    Ref<BingoCards::IBingoService> _bingoService;
    Event<PathMovementRequest> _movementRequested;
    std::map<int, AsyncLock> _turns;  // by card
};

}  // namespace Kavo::Bingo::Path
