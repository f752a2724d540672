#pragma once

#include "Libraries/Halcy.Payments/TransactionModels.h"
#include "Libraries/Halcy.Payments/UpdateTransactionParameters.h"

namespace Halcy::Payments {

// Hands a store's proof of a purchase to the service that checks it and settles the transaction.
class IUpdateTransactionApiService {
public:
    virtual ~IUpdateTransactionApiService() = default;
    virtual Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                           CancellationToken token) = 0;
};

// As a form, to a service of its own.
class UpdateTransactionApiService : public PaymentsApiBase, public IUpdateTransactionApiService {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                   CancellationToken token) override;
};

// The same as JSON.
class JsonUpdateTransactionApiService final : public PaymentsApiBase, public IUpdateTransactionApiService {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                   CancellationToken token) override;
};

// Settles a transaction without any proof, where the server allows that: for tests.
class FakeUpdateTransactionApiService final : public PaymentsApiBase, public IUpdateTransactionApiService {
public:
    FakeUpdateTransactionApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
        : PaymentsApiBase(PaymentsServicesConfiguration::GetTransactionsServiceUrl(gatewayUrl),
                          std::move(httpService)) {}
    // Needs the ticket.
    Task<TransactionStatus> UpdateTransactionAsync(Ref<const UpdateTransactionParameters> parameters,
                                                   CancellationToken token) override;
};

}  // namespace Halcy::Payments
