#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/SyncRoundResponse.h"

namespace Kavo::Bingo::Social {

// Gives the round's places to the other players at their times, and to the player for a bingo.
class IWinnerScheduler {
public:
    virtual ~IWinnerScheduler() = default;
    // Who, at which place, and whether that was missed and is caught up with now.
    virtual Event<PlayerDataModel, int, bool>& WinnerAssigned() = 0;
    virtual Event<>& WinnersCatchUpCompleted() = 0;
    virtual void Setup(PlayerDataModel mainPlayer, std::vector<Round::WinnerEventDataModel> winners,
                       std::int64_t roundStartTimeServerMs) = 0;
    virtual void Start(float roundStartTimeSeconds) = 0;
    virtual void Stop() = 0;
    // While the connection is lost, nobody else wins; afterwards all that was missed comes at once.
    virtual void Freeze() = 0;
    virtual void Unfreeze() = 0;
};

}  // namespace Kavo::Bingo::Social
