#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"

namespace Kavo::Bingo::Social {

// Keeps who has won in the room, and how many bingos are left. When none is left, the round ends.
class ISocialService {
public:
    virtual ~ISocialService() = default;
    virtual Event<std::vector<LeaderboardEntry>>& LeaderboardUpdated() = 0;
    virtual Event<int>& BingosLeftChanged() = 0;
    // The number of bingos at the round's start.
    virtual int TotalBingosLeft() const = 0;
    // The first three winners and the latest one.
    virtual const std::vector<LeaderboardEntry>& Leaderboard() const = 0;
    virtual PlayerDataModel MainPlayer() const = 0;
    // The PlayerWith… functions return nothing while nobody has won.
    virtual std::optional<PlayerDataModel> PlayerWithMostBingos() = 0;
    virtual std::optional<PlayerDataModel> PlayerWithFirstBingo() = 0;
    virtual std::optional<PlayerDataModel> PlayerWithMostDaubs() = 0;
    virtual void Setup(float roundDurationSeconds, std::int64_t roundStartTimeServerMs, int bingosLeft) = 0;
    // The start is in game time, and may lie in the past.
    virtual void Start(float roundStartTimeSeconds) = 0;
    virtual void Stop() = 0;
    virtual void SetBingosLeft(int bingosLeft) = 0;
};

}  // namespace Kavo::Bingo::Social
