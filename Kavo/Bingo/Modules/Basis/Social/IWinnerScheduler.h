#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/SyncRoundResponse.h"

namespace Kavo::Bingo::Social {

// Gives the round's places to its winners: to the other players at their times, to the player for each bingo.
class IWinnerScheduler {
public:
    virtual ~IWinnerScheduler() = default;
    // Raised with the winner, the place, and whether the win was missed and is only caught up with now.
    virtual Event<PlayerDataModel, int, bool>& WinnerAssigned() = 0;
    virtual Event<>& WinnersCatchUpCompleted() = 0;
    virtual void Setup(PlayerDataModel mainPlayer, std::vector<Round::WinnerEventDataModel> winners,
                       std::int64_t roundStartTimeServerMs) = 0;
    virtual void Start(float roundStartTimeSeconds) = 0;
    virtual void Stop() = 0;
    // Freeze() keeps the other players from winning while the connection is lost. After Unfreeze() all wins that were
    // missed come at once.
    virtual void Freeze() = 0;
    virtual void Unfreeze() = 0;
};

}  // namespace Kavo::Bingo::Social
