#pragma once

#include "Base/Decimal.h"
#include "Kavo/Features/Payments/CurrencySymbols.h"

namespace Kavo::Features::Payments {

// How the store writes a price. It is read from one price, so that other amounts can be written in the same way.
class PriceStyle {
public:
    using FindSymbol = std::optional<CurrencySymbol> (*)(std::string_view currencyCode);

    // If the store has written the currency's code, the currency's symbol replaces it, if there is one.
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
