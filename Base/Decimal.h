#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Base/Json.h"

namespace Base {

// An exact number with a decimal point, for prices: a tenth and two tenths make three tenths. It has up to 18 digits.
// What is finer is rounded, halves away from zero; what is larger throws an ArgumentError, and so does a division by 0.
class Decimal {
public:
    constexpr Decimal() = default;
    Decimal(std::integral auto number) : Decimal(Make(number, 0)) {}
    // Takes the digits with which the number is written: 4.99 becomes exactly 4.99.
    explicit Decimal(double number);
    // 4990000 with 6 decimals is 4.99.
    static Decimal FromUnits(std::int64_t units, int decimals) { return Make(units, decimals); }
    // "-12.5" or "1E-3".
    static std::optional<Decimal> Parse(std::string_view text);

    friend Decimal operator+(Decimal a, Decimal b);
    friend Decimal operator-(Decimal a, Decimal b) { return a + Decimal(-b._units, b._decimals); }
    friend Decimal operator*(Decimal a, Decimal b);
    friend Decimal operator/(Decimal a, Decimal b);
    friend bool operator==(Decimal a, Decimal b) = default;
    friend std::strong_ordering operator<=>(Decimal a, Decimal b);

    Decimal Rounded(int decimals) const;
    // With no more digits than needed: 4.5.
    std::string Text() const;
    // With this many decimals, and groups of three digits before them: 1,234.50.
    std::string Format(int decimals, std::string_view point = ".", std::string_view group = ",") const;

private:
    using Wide = __int128;

    constexpr Decimal(std::int64_t units, int decimals) : _units(units), _decimals(decimals) {}
    static Decimal Make(Wide units, int decimals);

    // Without zeros at its end, so equal numbers have equal members.
    std::int64_t _units = 0;
    int _decimals = 0;
};

// A JSON number; texts are read, too.
template <>
struct Json::Codec<Decimal> {
    static JsonValue Write(const Decimal& value);
    static Decimal Read(const JsonValue& value);
};

}  // namespace Base
