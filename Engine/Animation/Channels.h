#pragma once

#include <array>
#include <cmath>
#include <concepts>
#include <type_traits>

#include "Engine/Math.h"

// Numbers, vectors and colours as what animations compute with.
namespace Engine::Detail {

// Up to four numbers that change together.
using Channels = std::array<double, 4>;

// A tweened number. Whole numbers are rounded to the nearest one.
struct Number {
    double Value = 0;
    template <class T>
        requires std::is_arithmetic_v<T>
    operator T() const {
        if constexpr (std::integral<T>) {
            return static_cast<T>(std::nearbyint(Value));
        } else {
            return static_cast<T>(Value);
        }
    }
};

template <class T>
    requires std::is_arithmetic_v<T>
Channels ToChannels(T value) {
    return {static_cast<double>(value)};
}
inline Channels ToChannels(Vector2 value) {
    return {value.X, value.Y};
}
inline Channels ToChannels(Vector3 value) {
    return {value.X, value.Y, value.Z};
}
inline Channels ToChannels(const Colour& value) {
    return {value.R, value.G, value.B, value.A};
}

template <class T>
auto FromChannels(const Channels& from) {
    auto at = [&from](std::size_t index) { return static_cast<float>(from[index]); };
    if constexpr (std::is_arithmetic_v<T>) {
        return Number{from[0]};
    } else if constexpr (std::same_as<T, Vector2>) {
        return Vector2{at(0), at(1)};
    } else if constexpr (std::same_as<T, Vector3>) {
        return Vector3{at(0), at(1), at(2)};
    } else {
        return Colour{at(0), at(1), at(2), at(3)};
    }
}

}  // namespace Engine::Detail
