/*
 * Turns a preset's base times and variations into the delay and duration of one item, neither
 * below zero.
 */
#include "Kavo/Core/A2BAnimation/A2BPreset.h"

namespace Kavo::Core {

float CalculateSpawnDelay(const A2BPreset& preset, int index) {
    if (preset.SpawnDelayMs <= 0) {
        return 0;
    }
    // The index is the seed, so each play repeats the same delays.
    Random random(static_cast<std::uint64_t>(index));
    const float variation = random.NextFloat(-1, 1) * preset.SpawnDelayVariation * preset.SpawnDelayMs;
    return std::max((index == 0 ? 0 : preset.SpawnDelayMs) + variation, 0.0f);
}

float CalculateDuration(const A2BPreset& preset, Random& random) {
    return std::max(preset.Duration * (1 + random.NextFloat(-1, 1) * preset.DurationVariation), 0.0f);
}

}  // namespace Kavo::Core
