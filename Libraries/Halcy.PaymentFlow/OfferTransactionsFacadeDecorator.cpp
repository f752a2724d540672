/*
 * Opens a transaction through the offers service or the wrapped facade, depending on the product's
 * runtime type.
 */
#include "Libraries/Halcy.PaymentFlow/OfferTransactionsFacadeDecorator.h"

namespace Halcy::PaymentFlow {

Task<Transaction> OfferTransactionsFacadeDecorator::CreateTransactionAsync(Ref<const ProductInfo> productInfo,
                                                                           CancellationToken token) {
    // This raw pointer stays valid across the await because the coroutine's own productInfo keeps
    // the object alive.
    const auto* offer = dynamic_cast<const OfferProductInfo*>(productInfo.get());
    if (!offer) {
        co_return co_await _inner->CreateTransactionAsync(std::move(productInfo), std::move(token));
    }
    const auto source = offer->TransactionSourceTypeId;
    const auto ticket = co_await _offers->PurchaseAsync(
        offer->OfferId, offer->PageAttributeId,
        source ? std::optional(static_cast<std::int32_t>(*source)) : std::nullopt, std::nullopt, std::move(token));
    // A missing ticket becomes a rejected status here, not an exception.
    co_return Transaction{ticket ? Transaction::Ok : Transaction::TransactionRejected, ticket};
}

}  // namespace Halcy::PaymentFlow
