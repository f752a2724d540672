#include "Libraries/Halcy.Payments/TransactionsApiService.h"

namespace Halcy::Payments {

// Tells the service that the player cancelled or the store refused.
static constexpr auto ClientCancelReason = "1";

Task<Transaction> TransactionsApiService::CreateTransactionAsync(std::int64_t pageAttributeId,
                                                                 std::optional<std::int32_t> transactionSourceTypeId,
                                                                 std::optional<std::int32_t> chosenPaymentMethodId,
                                                                 CancellationToken token) {
    Fields form = {{"apiVersion", ApiVersions::V3}, {"pageAttributeId", Text::From(pageAttributeId)}};
    if (transactionSourceTypeId) {
        form.emplace_back("transactionSourceTypeId", Text::From(*transactionSourceTypeId));
    }
    if (chosenPaymentMethodId) {
        form.emplace_back("chosenPaymentMethodId", Text::From(*chosenPaymentMethodId));
    }
    return GetResultAsync<Transaction>(PostForm(CompleteUrl("create"), form), std::move(token));
}

Task<Transaction> TransactionsApiService::CreateTransactionAsync(CreateTransactionParameters parameters,
                                                                 CancellationToken token) {
    return GetResultAsync<Transaction>(PostJson(CompleteUrl(std::string("create/") + ApiVersions::V4), parameters),
                                       std::move(token));
}

Task<TransactionStatus> TransactionsApiService::GetTransactionStatusAsync(std::int64_t transactionTicket,
                                                                          CancellationToken token) {
    return GetResultAsync<TransactionStatus>(
        Get(CompleteUrl(Text::From(transactionTicket) + "/status"), {{"apiVersion", ApiVersions::V3}}),
        std::move(token));
}

Task<> TransactionsApiService::CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) {
    return SendAsync(PostForm(CompleteUrl("status/cancel"), {{"apiVersion", ApiVersions::V3},
                                                             {"transactionTicket", Text::From(transactionTicket)},
                                                             {"clientCancelReasonId", ClientCancelReason}}),
                     std::move(token));
}

Task<> TransactionsApiService::AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) {
    return SendAsync(
        Post(CompleteUrl(Text::From(transactionTicket) + "/client/acknowledge"), {{"apiVersion", ApiVersions::V3}}),
        std::move(token));
}

Task<TransactionStatus> InternalPurchaseApiService::UpdateTransactionAsync(std::int64_t transactionTicket,
                                                                           CancellationToken token) {
    return GetResultAsync<TransactionStatus>(Post(CompleteUrl("ips-api/public/v2/transaction/update"),
                                                  {{"transactionTicket", Text::From(transactionTicket)}}),
                                             std::move(token));
}

}  // namespace Halcy::Payments
