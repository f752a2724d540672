/*
 * Takes a store's formatted price apart into prefix, number and suffix, so that other amounts can
 * be written alike. Read cuts from the first digit to the last, ReadNumber finds the separators
 * and decimals in between, and Format puts the parts together again.
 */
#include "Kavo/Features/Payments/PriceStyle.h"

namespace Kavo::Features::Payments {

static constexpr std::string_view Digits = "0123456789";

PriceStyle PriceStyle::Read(std::string_view formattedPrice, Decimal amount, const std::string& currencyCode,
                            FindSymbol findSymbol) {
    PriceStyle style;
    const auto first = formattedPrice.find_first_of(Digits);
    // A price such as "Free" shows no style. The default separators and two decimals remain, as in
    // "2.50 USD".
    if (first == formattedPrice.npos) {
        style._suffix = " " + currencyCode;
        return style;
    }
    const auto end = formattedPrice.find_last_of(Digits) + 1;
    style.ReadNumber(formattedPrice.substr(first, end - first), amount);
    style._prefix = formattedPrice.substr(0, first);
    style._suffix = formattedPrice.substr(end);
    if (Text::Trim(style._prefix) != currencyCode && Text::Trim(style._suffix) != currencyCode) {
        return style;
    }
    // The symbol's own entry decides on which side it stands. Without an entry the code stays, as
    // in "XYZ 7".
    if (const auto symbol = findSymbol(currencyCode)) {
        const std::string space = symbol->HasSpace ? " " : "";
        style._prefix = symbol->IsBeforeNumber ? symbol->Symbol + space : "";
        style._suffix = symbol->IsBeforeNumber ? "" : space + symbol->Symbol;
        style._isCurrencyCodeReplaced = true;
    }
    return style;
}

void PriceStyle::ReadNumber(std::string_view number, Decimal amount) {
    const auto last = number.find_last_not_of(Digits);
    // Without a separator last is npos and the unsigned sum wraps around to the number's size. It
    // isn't used then, as isDecimal is false.
    const auto digitsBehind = number.size() - last - 1;
    // "1,000" may be a thousand, or one with three decimals: the amount decides.
    const auto isDecimal = last != number.npos && (number[last] == ',' || number[last] == '.') &&
                           std::ranges::count(number, number[last]) == 1 &&
                           !(digitsBehind == 3 && (amount >= 1000 || amount <= -1000));
    _decimals = isDecimal ? static_cast<int>(digitsBehind) : 0;
    const auto decimalSeparator = isDecimal ? number.substr(last, 1) : std::string_view();
    _decimalSeparator = isDecimal ? decimalSeparator : ".";
    // A guess for prices too small to show a group separator: "4,99" gives ".", so 1234.5 becomes
    // "1.234,50".
    _groupSeparator = decimalSeparator == "," ? "." : ",";
    for (std::size_t position = 0; position < number.size();) {
        const auto start = position;
        // Steps by whole characters, since a group separator such as the no-break space has more
        // than one byte.
        Text::NextCharacter(number, position);
        const auto character = number.substr(start, position - start);
        if (character.find_first_of(Digits) == character.npos && character != decimalSeparator) {
            _groupSeparator = character;
            break;
        }
    }
}

std::string PriceStyle::Format(Decimal amount) const {
    return _prefix + amount.Format(_decimals, _decimalSeparator, _groupSeparator) + _suffix;
}

}  // namespace Kavo::Features::Payments
