/*
 * Reads the style of a store's price through ProductPrice and checks both the price shown and
 * another amount written in that style.
 */
#include <gtest/gtest.h>

#include "Kavo/Features/Payments/IProductPriceService.h"

namespace Kavo::Features::Payments {

TEST(PriceStyleTests, OtherAmountsLookLikeTheStoresPrice) {
    struct Case {
        const char* Formatted;
        double Amount;
        const char* Code;
        const char* Shown;
        double Other;
        const char* OtherShown;
    };
    // "1,000" occurs twice: with the amount 1000 it has no decimals, with the amount 1 it has
    // three, so 2.5 becomes "2,500". "USD 4.99" and "4,99 EUR" get their symbol, while "XYZ" has
    // none and stays.
    for (const auto& [formatted, amount, code, shown, other, otherShown] :
         {Case{"$4.99", 4.99, "USD", "$4.99", 1234.5, "$1,234.50"},
          {"USD 4.99", 4.99, "USD", "$4.99", 10, "$10.00"},
          {"4,99 €", 4.99, "EUR", "4,99 €", 1234.5, "1.234,50 €"},
          {"4,99 EUR", 4.99, "EUR", "4,99 €", 5, "5,00 €"},
          {"¥1,000", 1000, "JPY", "¥1,000", 12000, "¥12,000"},
          {"1,000 KD", 1, "KWD", "1,000 KD", 2.5, "2,500 KD"},
          {"1.234.567 ₫", 1234567, "VND", "1.234.567 ₫", 2000, "2.000 ₫"},
          {"1\u00A0234,50 kr", 1234.5, "SEK", "1\u00A0234,50 kr", 9999, "9\u00A0999,00 kr"},
          {"XYZ 5", 5, "XYZ", "XYZ 5", 7, "XYZ 7"},
          {"Free", 0, "USD", "Free", 2.5, "2.50 USD"}}) {
        const ProductPrice price("coins", formatted, Decimal(amount), code);
        EXPECT_EQ(price.FormattedPrice, shown);
        EXPECT_EQ(price.FormattedPriceStyle.Format(Decimal(other)), otherShown) << formatted;
    }
}

}  // namespace Kavo::Features::Payments
