#pragma once

namespace Kavo::Features::Payments {

struct CurrencySymbol {
    std::string Symbol;
    bool IsBeforeNumber = true;
    bool HasSpace = false;
};

namespace CurrencySymbols {

// As most who pay in it write it. Empty for a currency without a sign of its own.
std::optional<CurrencySymbol> Find(std::string_view currencyCode);

}  // namespace CurrencySymbols

}  // namespace Kavo::Features::Payments
