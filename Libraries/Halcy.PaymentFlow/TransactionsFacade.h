#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"
#include "Libraries/Halcy.Payments/AndroidPaymentsApiService.h"
#include "Libraries/Halcy.Payments/TransactionsApiService.h"

namespace Halcy::PaymentFlow {

using Api::IHttpService;

// The version of the call that opens a transaction. V3 knows only payment pages, V4 other purchase sources, too.
enum class CreateTransactionApiVersion : std::int32_t { V3, V4 };

// How long a payment flow waits for the server.
struct CustomServiceConfiguration {
    // The pause before a call is repeated. The pauses between questions for a status begin with it and grow.
    TimeSpan RetryDelay = Seconds(0.1);
    // How long to wait for a transaction that the server is working on.
    TimeSpan WaitTimeout = Seconds(60);
    // Treats "unavailable" and "pending" as final, and doesn't ask again.
    bool SkipRetryOnRecoverableStatuses = false;
    PaymentFlow::CreateTransactionApiVersion CreateTransactionApiVersion = PaymentFlow::CreateTransactionApiVersion::V3;
};

// Opens, follows and closes transactions for all stores. If the server calls a status temporary, it repeats the call
// once. It never repeats a failed call.
class TransactionsFacadeBase : public Object, public ITransactionsFacade {
public:
    TransactionsFacadeBase(Ref<Payments::ITransactionsApiService> transactions, Ref<IDelays> delays,
                           CustomServiceConfiguration configuration)
        : _transactions(std::move(transactions)), _delays(std::move(delays)), _configuration(configuration) {}

    Task<Transaction> CreateTransactionAsync(Ref<const ProductInfo> productInfo, CancellationToken token) override;
    // Fails with a TimeoutError if the server takes too long.
    Task<TransactionStatus> WaitForTransactionToCompleteAsync(std::int64_t transactionTicket,
                                                              CancellationToken token) override;
    Task<> CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override {
        return _transactions->CancelTransactionAsync(transactionTicket, std::move(token));
    }
    Task<> AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) override {
        return _transactions->AcknowledgeTransactionAsync(transactionTicket, std::move(token));
    }

protected:
    Task<> RetryDelayAsync(CancellationToken token) const {
        return _delays->Delay(_configuration.RetryDelay, std::move(token));
    }
    const CustomServiceConfiguration& Configuration() const { return _configuration; }

private:
    Task<Transaction> CreateAsync(Payments::CreateTransactionParameters parameters, CancellationToken token) const;

    const Ref<Payments::ITransactionsApiService> _transactions;
    const Ref<IDelays> _delays;
    const CustomServiceConfiguration _configuration;
};

// For stores that give a proof of the payment.
class TransactionsFacade : public TransactionsFacadeBase {
public:
    TransactionsFacade(Ref<Payments::ITransactionsApiService> transactions,
                       Ref<Payments::IUpdateTransactionApiService> receipts, Ref<IDelays> delays,
                       CustomServiceConfiguration configuration)
        : TransactionsFacadeBase(std::move(transactions), std::move(delays), configuration),
          _receipts(std::move(receipts)) {}

    Task<TransactionStatus> UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                   std::optional<std::int64_t> transactionTicket,
                                                   CancellationToken token) override;

protected:
    virtual Ref<const Payments::UpdateTransactionParameters> GetUpdateTransactionParameters(
        const BasePurchase& purchase, std::optional<std::int64_t> transactionTicket) const = 0;

private:
    const Ref<Payments::IUpdateTransactionApiService> _receipts;
};

class GooglePlayTransactionsFacade final : public TransactionsFacade {
public:
    GooglePlayTransactionsFacade(const std::string& gatewayUrl, const Ref<IHttpService>& httpService,
                                 Ref<IDelays> delays, CustomServiceConfiguration configuration)
        : TransactionsFacade(Make<Payments::TransactionsApiService>(gatewayUrl, httpService),
                             Make<Payments::Android::AndroidPaymentsApiService>(gatewayUrl, httpService),
                             std::move(delays), configuration) {}

protected:
    Ref<const Payments::UpdateTransactionParameters> GetUpdateTransactionParameters(
        const BasePurchase& purchase, std::optional<std::int64_t> transactionTicket) const override;
};

// For purchases without a store, which the server settles by itself. A refused purchase can't be recovered.
class IpsTransactionsFacade final : public TransactionsFacadeBase {
public:
    IpsTransactionsFacade(const std::string& gatewayUrl, const Ref<IHttpService>& httpService, Ref<IDelays> delays,
                          CustomServiceConfiguration configuration)
        : TransactionsFacadeBase(Make<Payments::TransactionsApiService>(gatewayUrl, httpService), std::move(delays),
                                 configuration),
          _internalPurchases(Make<Payments::InternalPurchaseApiService>(gatewayUrl, httpService)) {}

    Task<TransactionStatus> UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                   std::optional<std::int64_t> transactionTicket,
                                                   CancellationToken token) override;

private:
    const Ref<Payments::IInternalPurchaseApiService> _internalPurchases;
};

}  // namespace Halcy::PaymentFlow
