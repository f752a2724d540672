#pragma once

namespace Kavo::Features::Payments {

struct CurrencySymbol {
    std::string Symbol;
    bool IsBeforeNumber = true;
    bool HasSpace = false;
};

namespace CurrencySymbols {

// Returns the symbol, placed as most people who pay in the currency write it. Empty for a currency without one.
std::optional<CurrencySymbol> Find(std::string_view currencyCode);

}  // namespace CurrencySymbols

}  // namespace Kavo::Features::Payments
