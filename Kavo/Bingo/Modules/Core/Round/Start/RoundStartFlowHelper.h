#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowContext.h"

// The moment at which the server starts a round decides how it begins here. These functions go by the device's clock,
// as that moment is only a few seconds away.
namespace Kavo::Bingo::Round::RoundStartFlowHelper {

// Returns 0 to 5.
inline float GetTimeBeforeRoundStartSeconds(std::int64_t startRoundTs, UtcTime now) {
    auto start = UtcTime(std::chrono::milliseconds(startRoundTs));
    return std::clamp(static_cast<float>(ToSeconds(start - now)), RoundStartTimingConfig::MinStartOffsetSeconds,
                      RoundStartTimingConfig::MaxStartOffsetSeconds);
}
inline bool IsFastStart(float timeBeforeRoundStartSeconds) {
    return timeBeforeRoundStartSeconds < RoundStartTimingConfig::CountdownStartThresholdSeconds;
}
// The time until the countdown; not above 0 if the countdown should run already.
inline float GetDelaySeconds(std::int64_t startRoundTs, UtcTime now) {
    return GetTimeBeforeRoundStartSeconds(startRoundTs, now) - RoundStartTimingConfig::CountdownStartThresholdSeconds;
}

}  // namespace Kavo::Bingo::Round::RoundStartFlowHelper
