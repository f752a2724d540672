/*
 * Adds personal offers to a transactions facade by wrapping it. Only the opening of a transaction
 * looks at the product's type: an OfferProductInfo goes to the offers service, other products go
 * to the wrapped facade. The later calls carry a ticket or a purchase instead of a product and are
 * passed on unchanged, so the wrapped facade also has to handle tickets that the offers service
 * has issued.
 */
#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"
#include "Libraries/Halcy.PersonalOffers/PersonalOffersClient.h"

namespace Halcy::PaymentFlow {

// A product that is sold by a personal offer.
struct OfferProductInfo final : ProductInfo {
    // Sent to the offers service with the inherited PageAttributeId and TransactionSourceTypeId.
    // The other inherited fields play no part in opening the transaction.
    std::string OfferId;
};

// Opens the transactions of personal offers through the offers service. After that they are handled like all others.
class OfferTransactionsFacadeDecorator final : public Object, public ITransactionsFacade {
public:
    OfferTransactionsFacadeDecorator(Ref<ITransactionsFacade> inner, Ref<PersonalOffers::IPersonalOffersClient> offers)
        : _inner(std::move(inner)), _offers(std::move(offers)) {}

    Task<Transaction> CreateTransactionAsync(Ref<const ProductInfo> productInfo, CancellationToken token) override;
    Task<TransactionStatus> WaitForTransactionToCompleteAsync(std::int64_t transactionTicket,
                                                              CancellationToken token) override {
        return _inner->WaitForTransactionToCompleteAsync(transactionTicket, std::move(token));
    }
    Task<> CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override {
        return _inner->CancelTransactionAsync(transactionTicket, std::move(token));
    }
    Task<> AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override {
        return _inner->AcknowledgeTransactionAsync(transactionTicket, std::move(token));
    }
    Task<TransactionStatus> UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                   std::optional<std::int64_t> transactionTicket,
                                                   CancellationToken token) override {
        return _inner->UpdateTransactionAsync(std::move(purchase), transactionTicket, std::move(token));
    }

private:
    const Ref<ITransactionsFacade> _inner;
    const Ref<PersonalOffers::IPersonalOffersClient> _offers;
};

}  // namespace Halcy::PaymentFlow
