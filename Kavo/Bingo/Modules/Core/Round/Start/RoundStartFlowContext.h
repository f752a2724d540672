#pragma once

namespace Kavo::Bingo::Round {

// How the round of this room starts. All who take part in its start share this object. A round whose time is near
// starts fast: nothing slides in, and the countdown is cut short.
class RoundStartFlowContext final : public Object {
public:
    RoundStartFlowContext(bool isFastStartEnabled, bool shouldWaitForJoin)
        : ShouldWaitForJoin(shouldWaitForJoin), _isFastStartEnabled(isFastStartEnabled) {}

    // Whether a round that begins later waits until its countdown is due.
    const bool ShouldWaitForJoin;

    // Known from RoundDataLoadedEvent on.
    bool IsFastStart() const { return _isFastStart; }
    // Does nothing in kinds of rounds that never start fast.
    void SetIsFastStart(bool isFastStart) { _isFastStart = isFastStart && _isFastStartEnabled; }

private:
    const bool _isFastStartEnabled;
    bool _isFastStart = false;
};

// All values are in seconds.
namespace RoundStartTimingConfig {

// The least and the most time that can be left until the server's start of a round. Any time beyond these limits counts
// as the limit.
inline constexpr float MinStartOffsetSeconds = 0;
inline constexpr float MaxStartOffsetSeconds = 5;
// With less than this left, a round starts fast. The countdown takes as long.
inline constexpr float CountdownStartThresholdSeconds = 3;
// The windows in which the other players join.
inline constexpr float NormalPlayerJoinWindowSeconds = 1.3f;
inline constexpr float FastPlayerJoinWindowSeconds = 0.25f;

}  // namespace RoundStartTimingConfig

}  // namespace Kavo::Bingo::Round
