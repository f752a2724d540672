#pragma once

#include "Libraries/Halcy.Payments/TransactionModels.h"
#include "Libraries/Halcy.Payments/UpdateTransactionParameters.h"

namespace Halcy::Payments {

// Sends a store's proof of a purchase to the service that checks it and settles the transaction.
class IUpdateTransactionApiService {
public:
    virtual ~IUpdateTransactionApiService() = default;
    virtual Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                           CancellationToken token) = 0;
};

// Sends the proof as a form. Each store has a service of its own for this.
class UpdateTransactionApiService : public PaymentsApiBase, public IUpdateTransactionApiService {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                   CancellationToken token) override;
};

// Sends the proof as JSON.
class JsonUpdateTransactionApiService final : public PaymentsApiBase, public IUpdateTransactionApiService {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                   CancellationToken token) override;
};

// For tests: settles a transaction without a proof, if the server allows that.
class FakeUpdateTransactionApiService final : public PaymentsApiBase, public IUpdateTransactionApiService {
public:
    FakeUpdateTransactionApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
        : PaymentsApiBase(PaymentsServicesConfiguration::GetTransactionsServiceUrl(gatewayUrl),
                          std::move(httpService)) {}
    // Needs the transaction's ticket.
    Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                   CancellationToken token) override;
};

}  // namespace Halcy::Payments
