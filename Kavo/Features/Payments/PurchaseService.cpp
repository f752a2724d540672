#include "Kavo/Features/Payments/PurchaseService.h"

#include "Libraries/Halcy.PaymentFlow/GooglePlayPurchaseServiceFacade.h"

namespace Kavo::Features::Payments {

using namespace Halcy::PaymentFlow;

static const ClassLogger Log("PurchaseService");

namespace {

// Names the kind of page on which the server finds the product.
constexpr auto KavoPurchaseSource = "KAVO_EXTERNAL_PAGE";

Ref<const ProductInfo> CreateProductInfo(const PurchaseData& data) {
    auto info = std::make_shared<ProductInfo>();
    info->MobileProductName = data.ProductName;
    info->PageAttributeId = data.PageAttributeId;
    info->TransactionSourceTypeId = data.TransactionSourceTypeId;
    if (!data.PageId.empty()) {
        info->CustomPurchaseParameters.emplace(
            CustomPurchaseParameters{KavoPurchaseSource, {{"externalPageId", JsonValue(data.PageId)}}});
    }
    return info;
}

template <class TError>
bool Is(const std::exception_ptr& error) {
    return As<TError>(error) != nullptr;
}

struct KnownFailure {
    bool (*Matches)(const std::exception_ptr& error);
    Error Report;
};

// The first entry that matches an error says how the error is reported.
constexpr KnownFailure KnownFailures[] = {
    {&Is<BillingResponseFailedException>, Errors::Payments::BillingResponseFailedError},
    {&Is<PurchasingUnavailableException>, Errors::Payments::PurchasingUnavailableError},
    {&Is<TransactionCreationFailedException>, Errors::Payments::TransactionCreationFailedError},
    {&Is<TransactionNotCreatedException>, Errors::Payments::TransactionNotCreatedError},
    {&Is<PurchaseForbiddenException>, Errors::Payments::PurchaseForbiddenError},
    {&Is<PurchaseFailedException>, Errors::Payments::StorePurchaseFailedError},
};

// Whether the product is paid, or will be. That includes a product that the store doesn't sell again, because an
// earlier purchase of it is open, and a purchase that isn't found, because the recovery has handed it out meanwhile.
bool IsUnfinished(const std::exception_ptr& error) {
    const auto* failed = As<PaymentTransactionFailedException>(error);
    const auto* refused = As<PurchaseFailedException>(error);
    return Is<PurchaseIsPendingException>(error) || Is<TransactionIncompleteException>(error) ||
           Is<InvalidProductException>(error) || (failed && failed->CanRecover()) ||
           (refused && refused->Reason == Enums::Name(GooglePlay::BillingResponseCode::ItemAlreadyOwned));
}

}  // namespace

Task<PurchaseResultData> PurchaseService::PurchaseAsync(PurchaseData data, RewardsHandler handleRewards,
                                                        CancellationToken token) {
    Log->Info("Purchase started");
    const auto progress = std::make_shared<Progress>();
    auto& report = progress->Report;
    report.ProductName = data.ProductName;
    const auto start = _clock->Elapsed();
    auto purchase =
        co_await Settled(PurchaseAsync(std::move(data), std::move(handleRewards), progress, std::move(token)));
    auto result = purchase.IsCompleted() ? purchase.Value() : ResultOf(purchase.Error(), *progress);
    report.DurationMs = std::chrono::duration_cast<std::chrono::milliseconds>(_clock->Elapsed() - start).count();
    _techAnalytics->Report(report);
    Log->Info("Purchase finished");
    if (result.Status == PurchaseResultStatus::WillBeRecovered) {
        _events->Publish(PurchaseUnfinishedEvent());
    }
    co_return result;
}

Task<PurchaseResultData> PurchaseService::PurchaseAsync(PurchaseData data, RewardsHandler handleRewards,
                                                        Ref<Progress> progress, CancellationToken token) {
    auto& report = progress->Report;
    const auto flow = co_await _provider->GetPaymentFlowAsync(data.Currency, data.Method, token);
    const auto service = flow->Service();
    const auto unfinished = co_await service->GetRecoverablePurchasesAsync(token);
    const auto own = std::ranges::find(unfinished, data.ProductName, &RecoverablePurchase::MobileProductName);
    const auto isRecovered = own != unfinished.end();
    progress->IsPaid = isRecovered;
    Ref<PurchaseResult> purchase;
    if (isRecovered) {
        Log->Info("Product '" + data.ProductName + "' is on the recovery list. Recovering instead of purchasing");
        purchase = co_await service->RecoverPurchaseAsync(*own, token);
    } else {
        purchase = co_await service->PurchaseAsync(CreateProductInfo(data), token);
    }
    if (purchase->State == PurchaseState::CancelledByUser) {
        Log->Info("Purchase was cancelled by user");
        report.Result = AnalyticsResultConsts::Canceled;
        co_return PurchaseResultData{PurchaseResultStatus::Cancelled};
    }
    progress->IsPaid = true;
    Log->Info("Purchase was completed. Try to handle rewards and acknowledge");
    const auto isRewarded = co_await _rewardsHandler->TryRewardAndAcknowledgeAsync(
        service, purchase, std::move(handleRewards), std::move(token));
    report.TransactionTicket = purchase->TransactionTicket();
    report.IsRecovered = isRecovered;
    if (!isRewarded) {
        report.Result = AnalyticsResultConsts::Failed;
        report.ErrorType = "RewardsHandlingFailed";
        co_return PurchaseResultData{PurchaseResultStatus::WillBeRecovered,
                                     "Handling rewards before acknowledge was failed"};
    }
    Log->Info("Purchase was completed successfully");
    report.Result = AnalyticsResultConsts::Success;
    co_return PurchaseResultData{};
}

PurchaseResultData PurchaseService::ResultOf(const std::exception_ptr& error, Progress& progress) {
    auto& report = progress.Report;
    const auto* known = As<Exception>(error);
    const auto* standard = As<std::exception>(error);
    const std::string type = known ? known->TypeName() : standard ? TypeNameOf(*standard) : "";
    const std::string message = standard ? standard->what() : "";
    report.ErrorType = type;
    if (IsCancellation(error)) {
        report.Result = AnalyticsResultConsts::Canceled;
        ErrorHandler::Report(Errors::Payments::PurchaseCancelledWarning,
                             "Purchase was cancelled because of operation cancel");
        return {PurchaseResultStatus::Cancelled};
    }
    report.Result = AnalyticsResultConsts::Failed;
    if (IsUnfinished(error)) {
        Log->Info("Purchase of '" + report.ProductName + "' stays unfinished (" + type + "). Recovery will try again");
        return {PurchaseResultStatus::WillBeRecovered, message};
    }
    if (Is<PaymentTransactionFailedException>(error)) {
        ErrorHandler::Report(Errors::Payments::UnrecoverableTransactionFailedError, message, error);
        return {PurchaseResultStatus::ContactSupport, message};
    }
    const auto failure = std::ranges::find_if(KnownFailures, [&](const auto& row) { return row.Matches(error); });
    if (failure != std::end(KnownFailures)) {
        ErrorHandler::Report(failure->Report, message, error);
    } else {
        ErrorHandler::Report(Errors::Payments::PurchaseFailedError, "Error purchasing payment: " + message, error);
    }
    // A player who has paid must not hear that nothing was charged.
    return {progress.IsPaid ? PurchaseResultStatus::WillBeRecovered : PurchaseResultStatus::Failed, message};
}

}  // namespace Kavo::Features::Payments
