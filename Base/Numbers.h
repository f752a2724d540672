#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

namespace Base {

[[noreturn]] void ThrowOutOfRange();

// Rounds halves to the even neighbour. A number that is too large or too small gives the limit, and NaN gives 0.
template <std::integral T = int>
T RoundToInt(double number) {
    double whole = std::nearbyint(number);
    // The largest 64-bit numbers can't be written as doubles, so this compares with the doubles next to them.
    if (whole >= static_cast<double>(std::numeric_limits<T>::max())) {
        return std::numeric_limits<T>::max();
    }
    if (whole <= static_cast<double>(std::numeric_limits<T>::min())) {
        return std::numeric_limits<T>::min();
    }
    return std::isnan(whole) ? T{0} : static_cast<T>(whole);
}

// Throws an ArgumentError when the number does not fit.
template <std::integral T, std::integral TFrom>
constexpr T Narrow(TFrom number) {
    if (!std::in_range<T>(number)) {
        ThrowOutOfRange();
    }
    return static_cast<T>(number);
}

// Throws an ArgumentError when the product does not fit.
template <std::integral T>
constexpr T Multiply(T a, std::type_identity_t<T> b) {
    T product;
    if (__builtin_mul_overflow(a, b, &product)) {
        ThrowOutOfRange();
    }
    return product;
}

}  // namespace Base
