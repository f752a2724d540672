/*
 * Turns ISO 8601 periods into time spans. A text with a "W" goes to the reader for weeks, any
 * other to the reader for years down to seconds. Both give a number of days or nothing, and the
 * public function turns nothing, or too large a number, into a span of zero.
 */
#include "Base/ParseNumber.h"
#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"

namespace Halcy::Payments::IsoPeriodConverter {

namespace {

using Days = std::chrono::duration<double, std::ratio<86400>>;

// Longer periods count as unreadable.
constexpr double MaxDays = 10'000'000;

// Reads a period in weeks, such as "P2W".
std::optional<double> ReadWeeks(std::string_view period) {
    // Keeps the subtraction of 2 below from wrapping around.
    if (period.size() < 2) {
        return std::nullopt;
    }
    const auto number = Text::Trim(period.substr(1, period.size() - 2));
    std::string_view digits = number;
    // The sign is taken off first because the number is read as unsigned: "P-2W" gives "-2", then
    // 2, then -14 days.
    const auto isNegative = digits.starts_with('-');
    digits.remove_prefix(isNegative || digits.starts_with('+') ? 1 : 0);
    const auto weeks = ParseNumber<std::uint32_t>(digits);
    return weeks ? std::optional((isNegative ? -7.0 : 7.0) * *weeks) : std::nullopt;
}

// Reads a period such as "P1Y2M3DT4H5M6.7S". It needs at least one part, and the larger units come first.
std::optional<double> ReadDuration(std::string_view period) {
    const auto isNegative = period.starts_with('-');
    period.remove_prefix(isNegative ? 1 : 0);
    if (!period.starts_with('P')) {
        return std::nullopt;
    }
    period.remove_prefix(1);
    // The units that may still come. Each part removes its own unit and those before it, so
    // "P1D2M" fails: after "D" nothing is left to match "M".
    std::string_view units = "YMD";
    double months = 0;
    double days = 0;
    bool isInTime = false;
    bool isEmpty = true;
    while (!period.empty()) {
        if (period.front() == 'T' && !isInTime) {
            // "T" changes the meaning of "M" from months to minutes. It also asks for a new part,
            // so "P1DT" is unreadable.
            isInTime = isEmpty = true;
            units = "HMS";
            period.remove_prefix(1);
            continue;
        }
        // If the text ends without a unit, the last digit is taken for one. It isn't found in the
        // units, so "P5" is refused.
        const auto length = std::min(period.find_first_not_of("0123456789."), period.size() - 1);
        const auto unit = units.find(period[length]);
        if (unit == units.npos) {
            return std::nullopt;
        }
        double number = 0;
        // Only seconds are read with a fraction; the other units take whole numbers.
        if (isInTime && period[length] == 'S') {
            const auto seconds = ParseNumber<double>(period.substr(0, length));
            if (!seconds) {
                return std::nullopt;
            }
            number = *seconds;
        } else if (const auto whole = ParseNumber<std::uint32_t>(period.substr(0, length))) {
            number = *whole;
        } else {
            return std::nullopt;
        }
        static constexpr std::array<double, 3> dayParts = {24, 24 * 60, 24 * 60 * 60};
        // The unit's place in the full list of three, although used units are gone: in "P1Y2D"
        // only "MD" is left at the "D", which gives 3 - 2 + 1 = 2.
        const auto place = 3 - units.size() + unit;
        if (isInTime) {
            days += number / dayParts[place];
        } else if (place == 2) {
            days += number;
        } else {
            months += place == 0 ? 12 * number : number;
        }
        isEmpty = false;
        units.remove_prefix(unit + 1);
        period.remove_prefix(length + 1);
    }
    if (isEmpty) {
        return std::nullopt;
    }
    // Full years count 365 days and the months left over 30 each: "P1Y2M" is 14 months, so 365 +
    // 60 = 425 days. "P12M" equals "P1Y".
    days += std::floor(months / 12) * 365 + std::fmod(months, 12) * 30;
    return isNegative ? -days : days;
}

}  // namespace

TimeSpan PeriodToTimeSpan(std::string_view period) {
    const auto days = period.find('W') != period.npos ? ReadWeeks(period) : ReadDuration(period);
    // The limit is checked before the conversion, so a huge number never reaches the rounding. A
    // caller can't tell an unreadable period from "P0D", as both give zero.
    return days && std::abs(*days) <= MaxDays ? std::chrono::round<TimeSpan>(Days(*days)) : TimeSpan::zero();
}

}  // namespace Halcy::Payments::IsoPeriodConverter
