#pragma once

#include "Libraries/Halcy.Payments/PaymentsApiBase.h"
#include "Libraries/Halcy.Payments/TransactionModels.h"

namespace Halcy::Payments {

// The purchase that a transaction is opened for: the source of its price, and that source's own arguments.
struct CreateTransactionParameters {
    static constexpr auto HalcyPurchaseSource = "HALCY_PPS";
    static constexpr auto PageAttributeId = "pageAttributeId";

    static CreateTransactionParameters ForPageAttribute(std::int64_t pageAttributeId) {
        return {HalcyPurchaseSource, {{PageAttributeId, pageAttributeId}}};
    }

    std::string PurchaseSource;
    OrderedMap<std::string, JsonValue> PurchaseSourceRequestParams;
    std::optional<std::int32_t> TransactionSourceTypeId;
    std::optional<std::int32_t> ChosenPaymentMethodId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CreateTransactionParameters, (),
                      (PurchaseSource, PurchaseSourceRequestParams, TransactionSourceTypeId, ChosenPaymentMethodId))

// Opens, follows and closes transactions. It passes the answers on, and callers decide what they mean.
class ITransactionsApiService {
public:
    virtual ~ITransactionsApiService() = default;

    // The older version of the call, which knows only page attributes.
    virtual Task<Transaction> CreateTransactionAsync(std::int64_t pageAttributeId,
                                                     std::optional<std::int32_t> transactionSourceTypeId,
                                                     std::optional<std::int32_t> chosenPaymentMethodId,
                                                     CancellationToken token) = 0;
    virtual Task<Transaction> CreateTransactionAsync(CreateTransactionParameters parameters,
                                                     CancellationToken token) = 0;
    virtual Task<TransactionStatus> GetTransactionStatusAsync(std::int64_t transactionTicket,
                                                              CancellationToken token) = 0;
    virtual Task<> CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
    virtual Task<> AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
};

class TransactionsApiService final : public PaymentsApiBase, public ITransactionsApiService {
public:
    TransactionsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
        : PaymentsApiBase(PaymentsServicesConfiguration::GetTransactionsServiceUrl(gatewayUrl),
                          std::move(httpService)) {}

    Task<Transaction> CreateTransactionAsync(std::int64_t pageAttributeId,
                                             std::optional<std::int32_t> transactionSourceTypeId,
                                             std::optional<std::int32_t> chosenPaymentMethodId,
                                             CancellationToken token) override;
    Task<Transaction> CreateTransactionAsync(CreateTransactionParameters parameters, CancellationToken token) override;
    Task<TransactionStatus> GetTransactionStatusAsync(std::int64_t transactionTicket, CancellationToken token) override;
    Task<> CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override;
    Task<> AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override;
};

// Settles purchases in the maker's own currency.
class IInternalPurchaseApiService {
public:
    virtual ~IInternalPurchaseApiService() = default;
    virtual Task<TransactionStatus> UpdateTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
};

class InternalPurchaseApiService final : public PaymentsApiBase, public IInternalPurchaseApiService {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<TransactionStatus> UpdateTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override;
};

}  // namespace Halcy::Payments
