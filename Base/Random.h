#pragma once

#include <array>
#include <cstdint>

namespace Base {

// One seed gives the same draws on every platform; without a seed each instance differs. One thread at a time, and
// never for secrets.
class Random {
public:
    Random();
    explicit Random(std::uint64_t seed);

    // From 0 up to the bound, which is excluded; 0 gives 0.
    int Next(int bound) { return Next(0, bound); }
    // `to` is excluded; equal bounds give `from`, reversed ones throw an ArgumentError.
    int Next(int from, int to);
    float NextFloat(float from, float to);

private:
    std::uint64_t Bits();

    std::array<std::uint64_t, 4> _state;
};

}  // namespace Base
