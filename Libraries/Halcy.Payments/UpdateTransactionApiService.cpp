#include "Libraries/Halcy.Payments/UpdateTransactionApiService.h"

namespace Halcy::Payments {

static void Require(const Ref<const UpdateTransactionParameters>& parameters) {
    if (!parameters) {
        throw ArgumentError("parameters", "There is no purchase to report.");
    }
}

static Fields FieldsOf(const UpdateTransactionParameters& parameters) {
    Fields fields = {{"apiVersion", ApiVersions::V3},
                     {"recovery", Text::From(parameters.Recovery)},
                     {"paymentMethodId", Text::From(static_cast<std::int32_t>(parameters.PaymentMethod))}};
    parameters.ApplyPlatformSpecificParameters(fields);
    if (parameters.PaymentTypeId) {
        fields.emplace_back("paymentTypeId", Text::From(*parameters.PaymentTypeId));
    }
    if (parameters.TransactionTicket) {
        fields.emplace_back("transactionTicket", Text::From(*parameters.TransactionTicket));
    }
    return fields;
}

Task<TransactionStatus> UpdateTransactionApiService::UpdateTransactionAsync(
    Ref<const UpdateTransactionParameters> parameters, CancellationToken token) {
    Require(parameters);
    return GetResultAsync<TransactionStatus>(PostForm(CompleteUrl("update"), FieldsOf(*parameters)), std::move(token));
}

Task<TransactionStatus> JsonUpdateTransactionApiService::UpdateTransactionAsync(
    Ref<const UpdateTransactionParameters> parameters, CancellationToken token) {
    Require(parameters);
    OrderedMap<std::string, std::string> body;
    for (auto& [name, value] : FieldsOf(*parameters)) {
        body[name] = std::move(value);
    }
    return GetResultAsync<TransactionStatus>(PostJson(CompleteUrl("update"), body), std::move(token));
}

Task<TransactionStatus> FakeUpdateTransactionApiService::UpdateTransactionAsync(
    Ref<const UpdateTransactionParameters> parameters, CancellationToken token) {
    Require(parameters);
    if (!parameters->TransactionTicket) {
        throw ArgumentError("TransactionTicket", "Only a known transaction can be settled.");
    }
    const auto* fake = dynamic_cast<const FakeUpdateTransactionParameters*>(parameters.get());
    return GetResultAsync<TransactionStatus>(
        PostForm(CompleteUrl("fakeUpdate"),
                 {{"transactionTicket", Text::From(*parameters->TransactionTicket)},
                  {"action", fake ? fake->Action : FakeUpdateTransactionParameters::SuccessAction}}),
        std::move(token));
}

}  // namespace Halcy::Payments
