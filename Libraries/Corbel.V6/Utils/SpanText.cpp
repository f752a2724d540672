/*
 * Writes a time span as hours, minutes and seconds, after splitting its ticks into whole seconds
 * and a rest.
 */
#include "Libraries/Corbel.V6/Utils/SpanText.h"

namespace Corbel::V6 {

static std::string Padded(std::int64_t number, std::size_t digits) {
    // The minimum keeps the unsigned subtraction from wrapping around: 100 hours have three digits
    // and stay "100".
    auto text = std::to_string(number);
    return std::string(digits - std::min(digits, text.size()), '0') + text;
}

std::string SpanText(TimeSpan span) {
    const auto seconds = span.count() / TimeSpan::period::den;
    const auto fraction = span.count() % TimeSpan::period::den;
    return Padded(seconds / 3600, 2) + ":" + Padded(seconds / 60 % 60, 2) + ":" + Padded(seconds % 60, 2) +
           (fraction ? "." + Padded(fraction, 7) : "");
}

}  // namespace Corbel::V6
