/*
 * Calculates with decimal numbers held as a whole number of units and a count of decimals, so that
 * 4.99 is 499 with 2. Parse and the arithmetic operators work in 128 bits and hand their raw
 * result to Make, which cuts it to 18 digits, strips zeros at its end and leaves between 0 and 18
 * decimals. The defaulted == depends on that form, and so do the operators that scale without
 * checking for overflow.
 */
#include "Base/Decimal.h"

#include "Base/Numbers.h"
#include "Base/ParseNumber.h"
#include "Base/Text.h"

namespace Base {

namespace {

using Size = unsigned __int128;

constexpr int MaxDigits = 18;
// The largest power of ten that a Size can hold.
constexpr int MaxPower = 38;

constexpr Size Power(int exponent) {
    Size power = 1;
    for (; exponent > 0; exponent--) {
        power *= 10;
    }
    return power;
}

// Negates after the cast, because the smallest __int128 has no positive counterpart in its own
// type.
constexpr Size SizeOf(__int128 number) {
    return number < 0 ? -static_cast<Size>(number) : static_cast<Size>(number);
}

}  // namespace

Decimal Decimal::Make(Wide units, int decimals) {
    auto size = SizeOf(units);
    // Starts with the decimals beyond 18 and goes on until at most 18 digits are left.
    // 1234567890123456789 with 2 decimals drops one digit and becomes 123456789012345679 with 1.
    auto dropped = std::max(decimals - MaxDigits, 0);
    while (dropped <= MaxPower && size / Power(dropped) >= Power(MaxDigits)) {
        dropped++;
    }
    // A Size is below 3.5 * 10^38, so dropping 39 or more digits leaves less than half a unit,
    // which rounds to zero. Power would overflow there.
    if (dropped > MaxPower) {
        return {};
    }
    if (dropped > 0) {
        const auto rest = size % Power(dropped);
        size /= Power(dropped);
        size += rest >= Power(dropped) / 2 ? 1 : 0;
        decimals -= dropped;
    }
    // This also catches a carry from rounding: 10^18 with 1 decimal becomes 10^17 with none and
    // fits again.
    while (size != 0 && decimals > 0 && size % 10 == 0) {
        size /= 10;
        decimals--;
    }
    // Negative decimals stand for zeros before the point: 25 with -1 becomes 250 with 0. The loop
    // ends once the size has too many digits, and the check below then throws.
    for (; size != 0 && decimals < 0 && size < Power(MaxDigits); decimals++) {
        size *= 10;
    }
    // Zero drops its decimals, so that 0 and 0.00 have the same members.
    if (size == 0) {
        return {};
    }
    if (decimals < 0 || size >= Power(MaxDigits)) {
        ThrowOutOfRange();
    }
    const auto whole = static_cast<std::int64_t>(size);
    return Decimal(units < 0 ? -whole : whole, decimals);
}

Decimal::Decimal(double number) {
    const auto parsed = std::isfinite(number) ? Parse(Text::From(number)) : std::nullopt;
    if (!parsed) {
        ThrowOutOfRange();
    }
    *this = *parsed;
}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
    const auto isNegative = text.starts_with('-');
    text.remove_prefix(isNegative ? 1 : 0);
    int exponent = 0;
    if (const auto mark = text.find_first_of("eE"); mark != text.npos) {
        auto digits = text.substr(mark + 1);
        digits.remove_prefix(digits.starts_with('+') ? 1 : 0);
        const auto number = ParseNumber<int>(digits);
        // The limit keeps the sum of decimals at the end well within an int.
        if (!number || std::abs(*number) > 1000) {
            return std::nullopt;
        }
        exponent = *number;
        text = text.substr(0, mark);
    }
    const auto point = text.find('.');
    const auto decimals = point == text.npos ? 0 : text.size() - point - 1;
    Wide units = 0;
    std::size_t count = 0;
    std::size_t ignored = 0;
    for (std::size_t i = 0; i < text.size(); i++) {
        // Only the first point is skipped; a second one fails the digit test.
        if (i == point) {
            continue;
        }
        if (text[i] < '0' || text[i] > '9') {
            return std::nullopt;
        }
        count++;
        // The digits so far are more than a Decimal keeps, so further ones can't change the result.
        if (SizeOf(units) >= Power(MaxPower - 2)) {
            // Each digit left out takes one off the decimals, which keeps the magnitude: 40 digits
            // before the point give 37 digits in units and -3 decimals.
            ignored++;
        } else {
            units = units * 10 + (text[i] - '0');
        }
    }
    if (count == 0 || text.size() > 1000) {
        return std::nullopt;
    }
    // An exponent moves the point: "2.5e2" is 25 with 1 - 2 = -1 decimals, which Make turns into
    // 250.
    return Make(isNegative ? -units : units, static_cast<int>(decimals) - static_cast<int>(ignored) - exponent);
}

Decimal operator+(Decimal a, Decimal b) {
    const auto decimals = std::max(a._decimals, b._decimals);
    const auto units = [decimals](Decimal number) {
        // Units are below 10^18 and the power is at most 10^18, so even the sum of two such
        // products fits into a Wide.
        return number._units * static_cast<Decimal::Wide>(Power(decimals - number._decimals));
    };
    return Decimal::Make(units(a) + units(b), decimals);
}

Decimal operator*(Decimal a, Decimal b) {
    return Decimal::Make(static_cast<Decimal::Wide>(a._units) * b._units, a._decimals + b._decimals);
}

Decimal operator/(Decimal a, Decimal b) {
    if (b._units == 0) {
        throw ArgumentError("number", "A number can't be divided by zero.");
    }
    // Computes more digits than are kept, so that the first one that is dropped decides how the last one is rounded.
    Decimal::Wide units = a._units;
    int decimals = a._decimals - b._decimals;
    // The dividend grows to 38 digits, so dividing by at most 18 digits leaves at least 20. For 2
    // / 3 it is 2 * 10^37 with 37 decimals. Zero would never grow, hence the first condition.
    for (; units != 0 && SizeOf(units) < Power(MaxPower - 1); decimals++) {
        units *= 10;
    }
    return Decimal::Make(units / b._units, decimals);
}

std::strong_ordering operator<=>(Decimal a, Decimal b) {
    const auto decimals = std::max(a._decimals, b._decimals);
    const auto left = a._units * static_cast<Decimal::Wide>(Power(decimals - a._decimals));
    const auto right = b._units * static_cast<Decimal::Wide>(Power(decimals - b._decimals));
    return left < right   ? std::strong_ordering::less
           : left > right ? std::strong_ordering::greater
                          : std::strong_ordering::equal;
}

// Negative decimals count as 0. Division cuts toward zero, so half a unit with the number's sign
// is added first: -2.5 becomes (-25 - 5) / 10 = -3.
Decimal Decimal::Rounded(int decimals) const {
    const auto dropped = _decimals - std::max(decimals, 0);
    if (dropped <= 0) {
        return *this;
    }
    const auto power = static_cast<Wide>(Power(dropped));
    return Make((_units + (_units < 0 ? -power / 2 : power / 2)) / power, _decimals - dropped);
}

std::string Decimal::Text() const {
    return Format(_decimals, ".", "");
}

std::string Decimal::Format(int decimals, std::string_view point, std::string_view group) const {
    const auto rounded = Rounded(decimals);
    auto digits = std::to_string(std::abs(rounded._units));
    const auto fraction = static_cast<std::size_t>(rounded._decimals);
    // Leaves at least one digit before the point: 0.05 has the digits "5" and 2 decimals, and
    // becomes "005".
    if (digits.size() <= fraction) {
        digits.insert(0, fraction + 1 - digits.size(), '0');
    }
    const auto whole = digits.size() - fraction;
    // The sign comes from the rounded number, so -0.001 with two decimals is "0.00".
    std::string text = rounded._units < 0 ? "-" : "";
    for (std::size_t i = 0; i < whole; i++) {
        if (i > 0 && (whole - i) % 3 == 0) {
            text += group;
        }
        text += digits[i];
    }
    if (decimals > 0) {
        text += point;
        text += digits.substr(whole);
        // Puts back the zeros that Make stripped. The fraction is never longer than the decimals
        // asked for, because the number was rounded to them.
        text.append(static_cast<std::size_t>(decimals) - fraction, '0');
    }
    return text;
}

JsonValue Json::Codec<Decimal>::Write(const Decimal& value) {
    return Json::Parse(value.Text());
}

Decimal Json::Codec<Decimal>::Read(const JsonValue& value) {
    // Values other than strings are turned into JSON text first, so Parse is also what refuses
    // true or an array.
    const auto number = Decimal::Parse(value.is_string() ? std::string(value.as_string()) : Json::Write(value));
    if (!number) {
        throw JsonError("", "is no decimal number");
    }
    return *number;
}

}  // namespace Base
