/*
 * Fetches product prices from the store and caches them by product name. FetchProductsAsync sorts
 * out which names are cached, being fetched or missing, and starts one request for the missing
 * ones. Callers wait for shared tasks, and a failed request is reported here and not thrown to
 * them.
 */
#include "Kavo/Features/Payments/ProductPriceService.h"

namespace Kavo::Features::Payments {

static const ClassLogger Log("ProductPriceService");

Ref<const ProductPrice> ProductPriceService::GetCachedPrice(const std::string& productName) const {
    const auto price = _pricesCache.find(productName);
    return price == _pricesCache.end() ? nullptr : price->second;
}

Task<> ProductPriceService::FetchProductsAsync(std::vector<std::string> productNames, CancellationToken token) {
    std::vector<Task<>> fetches;
    std::vector<std::string> missing;
    for (auto& name : productNames) {
        if (const auto running = _inProgress.find(name); running != _inProgress.end()) {
            fetches.push_back(running->second);
        } else if (!_pricesCache.contains(name) && std::ranges::find(missing, name) == missing.end()) {
            missing.push_back(std::move(name));
        }
    }
    if (!missing.empty()) {
        // Runs with the service's own token, because other callers may join this request. The
        // caller's token ends just the caller's waiting.
        fetches.push_back(FetchAsync(std::move(missing), _lifetime.Token()));
    }
    return Attached(WhenAll(std::move(fetches)), std::move(token));
}

Task<> ProductPriceService::FetchAsync(std::vector<std::string> productNames, CancellationToken token) {
    CompletionSource<> end;
    // Has to come before the first co_await, so that a call made in the meantime finds the names
    // and joins.
    for (const auto& name : productNames) {
        _inProgress[name] = end.Task();
    }
    // The names are copied, as they are needed again below.
    const auto hasNewPrices = co_await TryFetchAsync(productNames, std::move(token));
    // Removed before the waiting callers go on. A name that got no price can then be asked for
    // anew instead of joining a finished request.
    for (const auto& name : productNames) {
        _inProgress.erase(name);
    }
    end.TryComplete();
    if (hasNewPrices) {
        _productsFetched.RaiseReporting();
    }
}

Task<bool> ProductPriceService::TryFetchAsync(std::vector<std::string> productNames, CancellationToken token) {
    try {
        const auto flow = co_await _provider->GetPaymentFlowAsync(CurrencyType::USD, PaymentMethod::Store, token);
        const auto products = co_await flow->GetProducts(std::move(productNames), token);
        std::vector<std::string> codes;
        for (const auto& product : products) {
            _pricesCache[product.ProductId] = std::make_shared<const ProductPrice>(
                product.ProductId, product.FormattedPrice, product.PriceAmount, product.PriceCurrencyCode);
            if (std::ranges::find(codes, product.PriceCurrencyCode) == codes.end()) {
                codes.push_back(product.PriceCurrencyCode);
            }
        }
        if (!products.empty()) {
            std::string joined;
            for (const auto& code : codes) {
                joined += (joined.empty() ? "" : ", ") + code;
            }
            Log->Info("Product prices were fetched. Currency codes: " + joined);
        }
        co_return !products.empty();
    } catch (...) {
        // A request that was cancelled through the token is no failure worth a warning.
        if (!token.IsCancelled()) {
            ErrorHandler::Report(Errors::Payments::ProductPricesFetchFailedWarning, "Failed to fetch product prices",
                                 std::current_exception());
        }
        co_return false;
    }
}

}  // namespace Kavo::Features::Payments
