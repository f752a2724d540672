#pragma once

namespace Kavo::Bingo::Room {

// The place of each phase at the end of a round, the lowest first. Phases with the same number run in the order of
// their registration.
namespace RoundEndPhaseOrder {

inline constexpr int ConnectionCheck = 0;
inline constexpr int AwaitInRoundRewards = 1;
inline constexpr int RoundOverAnimation = 2;
inline constexpr int RoundDeconstruct = 3;
inline constexpr int TamboTimeFtueRulesPopup = 4;
inline constexpr int TamboTimeAnimation = 5;
inline constexpr int LastChance = 6;
inline constexpr int CheckBingo = 7;
inline constexpr int RoundResults = 8;
inline constexpr int RoundHighlights = 9;
inline constexpr int FtueComplete = 10;
inline constexpr int RoundSummary = 11;
inline constexpr int AfterAll = std::numeric_limits<int>::max();

}  // namespace RoundEndPhaseOrder

// One step on the way from the end of a round's play to the lobby. Phases are created before the round begins, so they
// can listen to its events. If a phase throws, the error is logged and the next one runs.
class IRoundEndPhase {
public:
    virtual ~IRoundEndPhase() = default;
    virtual int Order() const = 0;
    // Returns false if no phase may follow: the player leaves without results.
    virtual Task<bool> ExecuteAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::Room
