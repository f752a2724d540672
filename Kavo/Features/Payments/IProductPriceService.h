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
    // Writes other amounts in the same style, such as the price before a discount.
    PriceStyle FormattedPriceStyle;
    // The price as players see it.
    std::string FormattedPrice;
};

// Keeps the store's prices, so that each is fetched only once. Main thread only.
class IProductPriceService {
public:
    virtual ~IProductPriceService() = default;

    // Raised when there are new prices.
    virtual Event<>& ProductsFetched() = 0;
    // Null for a product that wasn't fetched, or that the store doesn't know.
    virtual Ref<const ProductPrice> GetCachedPrice(const std::string& productName) const = 0;
    // Ends when the store has answered for all products, or has failed. Cancelling the token ends this wait only.
    virtual Task<> FetchProductsAsync(std::vector<std::string> productNames, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Payments
