#include "Libraries/Halcy.PaymentFlow/TransactionsFacade.h"

#include "Libraries/Annalo/ClassLogger.h"
#include "Libraries/Halcy.PaymentFlow/FakePurchaseServiceFacade.h"
#include "Libraries/Halcy.PaymentFlow/GooglePlayProducts.h"

namespace Halcy::PaymentFlow {

using Payments::CreateTransactionParameters;

static const Annalo::ClassLogger BaseLog("TransactionsFacadeBase");
static const Annalo::ClassLogger Log("TransactionsFacade");

static CreateTransactionParameters ParametersOf(const ProductInfo& productInfo) {
    const auto& custom = productInfo.CustomPurchaseParameters;
    auto parameters = custom ? CreateTransactionParameters{custom->PurchaseSource, custom->PurchaseParameters}
                             : CreateTransactionParameters::ForPageAttribute(productInfo.PageAttributeId);
    if (const auto source = productInfo.TransactionSourceTypeId) {
        parameters.TransactionSourceTypeId = static_cast<std::int32_t>(*source);
    }
    return parameters;
}

Task<Transaction> TransactionsFacadeBase::CreateTransactionAsync(Ref<const ProductInfo> productInfo,
                                                                 CancellationToken token) {
    const auto parameters = ParametersOf(*productInfo);
    const auto transaction = co_await CreateAsync(parameters, token);
    if (transaction.Status != Transaction::PurchaseUnavailable || _configuration.SkipRetryOnRecoverableStatuses) {
        co_return transaction;
    }
    BaseLog->Info("Retrying CreateTransaction on PurchaseUnavailable status.");
    co_await RetryDelayAsync(token);
    co_return co_await CreateAsync(parameters, token);
}

Task<Transaction> TransactionsFacadeBase::CreateAsync(CreateTransactionParameters parameters,
                                                      CancellationToken token) const {
    if (_configuration.CreateTransactionApiVersion == CreateTransactionApiVersion::V4) {
        co_return co_await _transactions->CreateTransactionAsync(std::move(parameters), std::move(token));
    }
    const auto& arguments = parameters.PurchaseSourceRequestParams;
    const auto attribute = arguments.find(CreateTransactionParameters::PageAttributeId);
    if (attribute == arguments.end()) {
        throw NotSupportedError(
            "v3 CreateTransaction supports only the pageAttributeId purchase source. Custom purchase sources require "
            "CreateTransactionApiVersion.V4.");
    }
    co_return co_await _transactions->CreateTransactionAsync(Json::FromValue<std::int64_t>(attribute->second),
                                                             parameters.TransactionSourceTypeId,
                                                             parameters.ChosenPaymentMethodId, std::move(token));
}

Task<TransactionStatus> TransactionsFacadeBase::WaitForTransactionToCompleteAsync(std::int64_t transactionTicket,
                                                                                  CancellationToken token) {
    const auto askAsync = [&](int attempt) {
        BaseLog->Debug("WaitForTransactionToComplete : attempt " + Text::From(attempt));
        return _transactions->GetTransactionStatusAsync(transactionTicket, token);
    };
    co_await RetryDelayAsync(token);
    auto status = co_await askAsync(0);
    if (status.Status != TransactionStatus::InProcess) {
        co_return status;
    }
    CancellationSource end;
    const Subscription ending([&end] { end.Cancel(); });
    const auto limit = _delays->Delay(_configuration.WaitTimeout, end.Token());
    for (int attempt = 1; status.Status == TransactionStatus::InProcess; attempt++) {
        if (limit.IsFinished()) {
            throw TimeoutError("Total time waiting for transaction to complete exceeded configured maximum.");
        }
        co_await _delays->Delay(attempt * attempt * _configuration.RetryDelay, token);
        status = co_await askAsync(attempt);
    }
    co_return status;
}

Task<TransactionStatus> TransactionsFacade::UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                                   std::optional<std::int64_t> transactionTicket,
                                                                   CancellationToken token) {
    const auto parameters = GetUpdateTransactionParameters(*purchase, transactionTicket);
    const auto status = co_await _receipts->UpdateTransactionAsync(parameters, token);
    if (status.Status != TransactionStatus::Pending || Configuration().SkipRetryOnRecoverableStatuses) {
        co_return status;
    }
    Log->Info("Retrying UpdateTransaction on Pending status.");
    co_await RetryDelayAsync(token);
    co_return co_await _receipts->UpdateTransactionAsync(parameters, token);
}

Ref<const Payments::UpdateTransactionParameters> GooglePlayTransactionsFacade::GetUpdateTransactionParameters(
    const BasePurchase& purchase, std::optional<std::int64_t> transactionTicket) const {
    const auto& original = dynamic_cast<const GooglePlayPurchase&>(purchase).OriginalPurchase;
    auto parameters = std::make_shared<Payments::GooglePaymentUpdateTransactionParameters>();
    parameters->PaymentMethod = Payments::PaymentMethod::Android;
    parameters->SignedData = original.OriginalJson;
    parameters->Signature = original.Signature;
    parameters->TransactionTicket = transactionTicket;
    parameters->Recovery = !transactionTicket;
    return parameters;
}

Task<TransactionStatus> IpsTransactionsFacade::UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                                      std::optional<std::int64_t> transactionTicket,
                                                                      CancellationToken token) {
    auto& own = dynamic_cast<FakePurchase&>(*purchase);
    own.TransactionTicket = transactionTicket.value_or(own.TransactionTicket);
    auto settled =
        co_await Settled(_internalPurchases->UpdateTransactionAsync(own.TransactionTicket, std::move(token)));
    co_await MainThread();
    if (const auto* refused = As<Api::ApiResponseException>(settled.Error());
        refused && refused->Response.StatusCode == 400) {
        own.Failed = true;
    }
    co_return settled.Value();
}

}  // namespace Halcy::PaymentFlow
