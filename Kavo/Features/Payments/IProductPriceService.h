#pragma once

#include "Kavo/Features/Payments/PriceStyle.h"

namespace Kavo::Features::Payments {

// What the store asks of this player for a product.
struct ProductPrice {
    ProductPrice(std::string productName, std::string_view formattedPrice, Decimal amount, std::string currencyCode)
        : ProductName(std::move(productName)),
          Amount(amount),
          CurrencyCode(std::move(currencyCode)),
          FormattedPriceStyle(PriceStyle::Read(formattedPrice, amount, CurrencyCode)),
          FormattedPrice(FormattedPriceStyle.IsCurrencyCodeReplaced() ? FormattedPriceStyle.Format(amount)
                                                                      : std::string(formattedPrice)) {}

    std::string ProductName;
    Decimal Amount;
    std::string CurrencyCode;
    // For other amounts in the same look, as a price before a discount.
    PriceStyle FormattedPriceStyle;
    // To show.
    std::string FormattedPrice;
};

// The store's prices. Each is asked for once. Main thread only.
class IProductPriceService {
public:
    virtual ~IProductPriceService() = default;

    // There are new ones.
    virtual Event<>& ProductsFetched() = 0;
    // Null for what wasn't fetched, or isn't known to the store.
    virtual Ref<const ProductPrice> GetCachedPrice(const std::string& productName) const = 0;
    // Ends when the store has answered for all of them, or has failed. The token ends this wait only.
    virtual Task<> FetchProductsAsync(std::vector<std::string> productNames, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Payments
