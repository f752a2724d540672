#include "Base/Random.h"

#include <bit>
#include <random>

#include "Base/Errors.h"

namespace Base {

static std::uint64_t DeviceSeed() {
    std::random_device device;
    return (std::uint64_t(device()) << 32) | device();
}

Random::Random() : Random(DeviceSeed()) {}

// Seeds that lie close together would start alike; SplitMix64 spreads them.
Random::Random(std::uint64_t seed) {
    for (auto& word : _state) {
        seed += 0x9E3779B97F4A7C15;
        auto mixed = (seed ^ (seed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        word = mixed ^ (mixed >> 31);
    }
}

// xoshiro256**
std::uint64_t Random::Bits() {
    auto result = std::rotl(_state[1] * 5, 7) * 9;
    auto shifted = _state[1] << 17;
    _state[2] ^= _state[0];
    _state[3] ^= _state[1];
    _state[1] ^= _state[2];
    _state[0] ^= _state[3];
    _state[2] ^= shifted;
    _state[3] = std::rotl(_state[3], 45);
    return result;
}

int Random::Next(int from, int to) {
    if (to < from) {
        throw ArgumentError("to", "The upper bound lies below the lower one.");
    }
    if (from == to) {
        return from;
    }
    auto range = static_cast<std::uint32_t>(to) - static_cast<std::uint32_t>(from);
    // The upper half of a product picks a number; the few draws that would favour some are repeated.
    auto unfair = (0 - range) % range;
    std::uint64_t product;
    do {
        product = (Bits() >> 32) * range;
    } while (static_cast<std::uint32_t>(product) < unfair);
    return static_cast<int>(static_cast<std::uint32_t>(from) + static_cast<std::uint32_t>(product >> 32));
}

float Random::NextFloat(float from, float to) {
    // 24 bits are all that a float holds.
    float part = static_cast<float>(Bits() >> 40) * 0x1p-24f * (to - from);
    // In one expression some processors would multiply and add in one step, and round differently.
    return from + part;
}

}  // namespace Base
