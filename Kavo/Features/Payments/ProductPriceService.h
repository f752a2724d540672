/*
 * Declares a price cache keyed by product name, with an asynchronous fetch that takes a list of
 * names and a payment flow provider to work with. Dispose cancels the source that stands for the
 * object's lifetime.
 */
#pragma once

#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Kavo/Features/Payments/IProductPriceService.h"

namespace Kavo::Features::Payments {

class ProductPriceService final : public Object, public IProductPriceService {
public:
    explicit ProductPriceService(Ref<IPaymentFlowProvider> provider) : _provider(std::move(provider)) {}
    void Dispose() override { _lifetime.Cancel(); }

    Event<>& ProductsFetched() override { return _productsFetched; }
    // Being const, this can look into the cache but can't add a price to it.
    Ref<const ProductPrice> GetCachedPrice(const std::string& productName) const override;
    Task<> FetchProductsAsync(std::vector<std::string> productNames, CancellationToken token) override;

private:
    Task<> FetchAsync(std::vector<std::string> productNames, CancellationToken token);
    // Returns whether the store knew any of the products.
    Task<bool> TryFetchAsync(std::vector<std::string> productNames, CancellationToken token);

    const Ref<IPaymentFlowProvider> _provider;
    std::map<std::string, Ref<const ProductPrice>> _pricesCache;
    std::map<std::string, Task<>> _inProgress;
    CancellationSource _lifetime;
    Event<> _productsFetched;
};

}  // namespace Kavo::Features::Payments
