#pragma once

#include "Base/Decimal.h"
#include "Kavo/Features/Payments/CurrencySymbols.h"

namespace Kavo::Features::Payments {

// How the store writes a price, read off one of them, so that other amounts can be written beside it.
class PriceStyle {
public:
    using FindSymbol = std::optional<CurrencySymbol> (*)(std::string_view currencyCode);

    // Where the store writes a currency's code, its symbol takes the place, if there is one.
    static PriceStyle Read(std::string_view formattedPrice, Decimal amount, const std::string& currencyCode,
                           FindSymbol findSymbol = &CurrencySymbols::Find);

    std::string Format(Decimal amount) const;
    bool IsCurrencyCodeReplaced() const { return _isCurrencyCodeReplaced; }

private:
    void ReadNumber(std::string_view number, Decimal amount);

    std::string _prefix;
    std::string _suffix;
    std::string _decimalSeparator = ".";
    std::string _groupSeparator = ",";
    int _decimals = 2;
    bool _isCurrencyCodeReplaced = false;
};

}  // namespace Kavo::Features::Payments
