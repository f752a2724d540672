/*
 * Looks up how a currency's symbol is written, in a fixed table by three-letter code, and leaves
 * the formatting of the number to the caller.
 */
#include "Kavo/Features/Payments/CurrencySymbols.h"

namespace Kavo::Features::Payments {

std::optional<CurrencySymbol> CurrencySymbols::Find(std::string_view currencyCode) {
    // Built on the first call and then kept. The keys are views of string literals, which last as
    // long as the program. The two flags are IsBeforeNumber and HasSpace: USD with true and false
    // stands for "$5", EUR with false and true for "5 €".
    static const std::map<std::string_view, CurrencySymbol> symbols = {
        {"ARS", {"$", true, true}},    {"AUD", {"$", true, false}},   {"BDT", {"৳", true, false}},
        {"BGN", {"лв.", false, true}}, {"BRL", {"R$", true, true}},   {"CAD", {"$", true, false}},
        {"CLP", {"$", true, false}},   {"CNY", {"¥", true, false}},   {"COP", {"$", true, true}},
        {"CRC", {"₡", true, false}},   {"CZK", {"Kč", false, true}},  {"DKK", {"kr.", false, true}},
        {"EUR", {"€", false, true}},   {"GBP", {"£", true, false}},   {"GEL", {"₾", false, true}},
        {"GHS", {"GH₵", true, true}},  {"HKD", {"HK$", true, false}}, {"HUF", {"Ft", false, true}},
        {"IDR", {"Rp", true, true}},   {"ILS", {"₪", false, true}},   {"INR", {"₹", true, false}},
        {"JPY", {"¥", true, false}},   {"KRW", {"₩", true, false}},   {"KZT", {"₸", false, true}},
        {"MXN", {"$", true, false}},   {"MYR", {"RM", true, true}},   {"NGN", {"₦", true, true}},
        {"NOK", {"kr", false, true}},  {"NZD", {"$", true, false}},   {"PEN", {"S/", true, true}},
        {"PHP", {"₱", true, false}},   {"PKR", {"Rs", true, true}},   {"PLN", {"zł", false, true}},
        {"PYG", {"₲", true, true}},    {"RON", {"lei", false, true}}, {"RSD", {"дин.", false, true}},
        {"RUB", {"₽", false, true}},   {"SEK", {"kr", false, true}},  {"SGD", {"$", true, false}},
        {"THB", {"฿", true, false}},   {"TRY", {"₺", true, false}},   {"TWD", {"NT$", true, false}},
        {"UAH", {"₴", false, true}},   {"USD", {"$", true, false}},   {"VND", {"₫", false, true}},
        {"ZAR", {"R", true, true}},
    };
    // The match is exact, so "usd" finds nothing, and neither does an empty code. A hit is
    // returned as a copy, so callers can't change the table.
    const auto found = symbols.find(currencyCode);
    return found == symbols.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace Kavo::Features::Payments
