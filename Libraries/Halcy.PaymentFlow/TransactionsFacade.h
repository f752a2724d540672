#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"
#include "Libraries/Halcy.Payments/AndroidPaymentsApiService.h"
#include "Libraries/Halcy.Payments/TransactionsApiService.h"

namespace Halcy::PaymentFlow {

using Api::IHttpService;

// Only the newer call knows other purchase sources than a payment page.
enum class CreateTransactionApiVersion : std::int32_t { V3, V4 };

// How patient a payment flow is with the server.
struct CustomServiceConfiguration {
    // Before something is asked again; the pauses between looks at a status grow from it.
    TimeSpan RetryDelay = Seconds(0.1);
    // For a transaction that the server works on.
    TimeSpan WaitTimeout = Seconds(60);
    // Takes "unavailable" and "pending" for the last word.
    bool SkipRetryOnRecoverableStatuses = false;
    PaymentFlow::CreateTransactionApiVersion CreateTransactionApiVersion = PaymentFlow::CreateTransactionApiVersion::V3;
};

// Opens, follows and closes transactions, whatever the store. It repeats what the server calls temporary, once, and
// never what failed.
class TransactionsFacadeBase : public Object, public ITransactionsFacade {
public:
    TransactionsFacadeBase(Ref<Payments::ITransactionsApiService> transactions, Ref<IDelays> delays,
                           CustomServiceConfiguration configuration)
        : _transactions(std::move(transactions)), _delays(std::move(delays)), _configuration(configuration) {}

    Task<Transaction> CreateTransactionAsync(Ref<const ProductInfo> productInfo, CancellationToken token) override;
    // Fails with a TimeoutError.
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

// For stores that give a proof of what was paid.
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

// Without a store the server settles the purchase by itself. One that it refuses isn't recovered.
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
