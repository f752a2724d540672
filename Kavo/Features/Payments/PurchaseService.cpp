/*
 * Runs a purchase from the player's request to a result that can be shown. An earlier unfinished
 * purchase of the same product is completed first, and a new one is started only when the product
 * is no longer on the store's recovery list. Both ways end in HandOutAsync, which has the rewards
 * granted and fills in the report. A shared Progress goes through all steps, so that after a
 * failure ResultOf still knows whether the player has paid. The outer PurchaseAsync turns errors
 * into results, sends the analytics, and publishes an event if the purchase is left to the
 * recovery.
 */
#include "Kavo/Features/Payments/PurchaseService.h"

#include "Libraries/Halcy.PaymentFlow/GooglePlayPurchaseServiceFacade.h"

namespace Kavo::Features::Payments {

using namespace Halcy::PaymentFlow;

static const ClassLogger Log("PurchaseService");

namespace {

// How long a player waits until an earlier purchase, which he has got already, is closed.
constexpr auto LongestClosing = Seconds(10);
constexpr double ClosingPauseSeconds = 0.5;

// Names the kind of page on which the server finds the product.
constexpr auto KavoPurchaseSource = "KAVO_EXTERNAL_PAGE";

Ref<const ProductInfo> CreateProductInfo(const PurchaseData& data) {
    auto info = std::make_shared<ProductInfo>();
    info->MobileProductName = data.ProductName;
    info->PageAttributeId = data.PageAttributeId;
    info->TransactionSourceTypeId = data.TransactionSourceTypeId;
    // Without a page id no custom parameters are sent, and the product is described by its page
    // attribute alone.
    if (!data.PageId.empty()) {
        info->CustomPurchaseParameters.emplace(
            CustomPurchaseParameters{KavoPurchaseSource, {{"externalPageId", JsonValue(data.PageId)}}});
    }
    return info;
}

// A plain function for each error type, so that the table below can hold its address.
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
    // A refusal by the store counts as unfinished for one reason only, that the item is already
    // owned. Refusals for other reasons go on to the table of known failures.
    const auto* refused = As<PurchaseFailedException>(error);
    return Is<PurchaseIsPendingException>(error) || Is<TransactionIncompleteException>(error) ||
           Is<InvalidProductException>(error) || (failed && failed->CanRecover()) ||
           (refused && refused->Reason == Enums::Name(GooglePlay::BillingResponseCode::ItemAlreadyOwned));
}

}  // namespace

Task<PurchaseResultData> PurchaseService::PurchaseAsync(PurchaseData data, RewardsHandler handleRewards,
                                                        CancellationToken token) {
    Log->Info("Purchase started");
    // Shared with the inner coroutine, which writes to it while it runs. What it has noted is
    // still here when it ends with an error.
    const auto progress = std::make_shared<Progress>();
    auto& report = progress->Report;
    report.ProductName = data.ProductName;
    // Marks the end of the list at the start. If it has 2 entries now, HasArrived looks only from
    // the third on, so a copy handed out before this purchase began doesn't count.
    progress->HandedOutBefore = _rewardsHandler->HandedOut().size();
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
    const auto flow = co_await _provider->GetPaymentFlowAsync(data.Currency, data.Method, token);
    const auto service = flow->Service();
    // Ends with the caller's token. It gets a deadline of its own only if TryCompleteEarlierAsync
    // finds that it is merely waiting for an old purchase to close.
    const auto patience = std::make_shared<CancellationSource>(token);
    auto earlier =
        co_await Settled(TryCompleteEarlierAsync(service, data.ProductName, handleRewards, progress, patience));
    // The recovery may have closed the earlier purchase meanwhile. The player must not pay for the same thing again.
    if (HasArrived(*progress) && !token.IsCancelled()) {
        progress->Report.Result = AnalyticsResultConsts::Success;
        progress->Report.IsRecovered = true;
        co_return PurchaseResultData{};
    }
    // Tells the deadline from the caller's own cancellation. Without this, a wait that ran out
    // would be shown to the player as a purchase that he cancelled himself.
    if (earlier.IsCancelled() && patience->Token().IsCancelled() && !token.IsCancelled()) {
        throw TimeoutError("The earlier purchase of '" + data.ProductName + "' could not be closed in time.");
    }
    // A result means that the earlier purchase has settled the request, whether it was handed out,
    // cancelled or left to the recovery. Only without one is a new purchase started.
    if (auto result = earlier.Value()) {
        co_return *result;
    }
    // Uses the caller's token and not the one with the deadline, so the time limit for closing
    // doesn't cut off the player in the store's dialog.
    auto purchase = co_await service->PurchaseAsync(CreateProductInfo(data), token);
    co_return co_await HandOutAsync(service, std::move(purchase), std::move(handleRewards), progress, std::move(token));
}

// Returns the result of an earlier purchase that answers this request, or nothing if the way is
// free for a new one. It repeats until the product has left the recovery list, since a product may
// stay there for a while after the player has got it.
Task<std::optional<PurchaseResultData>> PurchaseService::TryCompleteEarlierAsync(Ref<IPaymentFlowService> service,
                                                                                 std::string productName,
                                                                                 RewardsHandler handleRewards,
                                                                                 Ref<Progress> progress,
                                                                                 Ref<CancellationSource> patience) {
    const auto token = patience->Token();
    const auto isNew = std::make_shared<bool>(false);
    // Wraps the callback to notice whether it runs at all. It doesn't if the tickets show that
    // everything was handed out before.
    const RewardsHandler noting = [isNew, handleRewards](const std::vector<SkuItemDataModel>& skus,
                                                         std::int64_t ticket) {
        *isNew = true;
        return handleRewards(skus, ticket);
    };
    bool isClosing = false;
    while (true) {
        const auto unfinished = co_await service->GetRecoverablePurchasesAsync(token);
        const auto own = std::ranges::find(unfinished, productName, &RecoverablePurchase::MobileProductName);
        if (own == unfinished.end()) {
            _handedOut.erase(productName);
            co_return std::nullopt;
        }
        // The player got this product earlier in this session, so only the closing is left to wait
        // for. The flag keeps the deadline from being set anew in each round: with 10 seconds and
        // pauses of half a second there are at most about 20 rounds.
        if (!isClosing && _handedOut.contains(productName)) {
            isClosing = true;
            patience->CancelAfter(LongestClosing, Time::Real);
        }
        Log->Info("Product '" + productName + "' is on the recovery list. Recovering instead of purchasing");
        // While an old purchase is being closed, a failure doesn't concern money for the new one,
        // so it must not count as paid. HandOutAsync sets this again once it has a completed
        // purchase.
        progress->IsPaid = !isClosing;
        auto recovered = co_await Settled(service->RecoverPurchaseAsync(*own, token));
        if (recovered.IsCompleted()) {
            auto result = co_await HandOutAsync(service, recovered.Value(), noting, progress, token);
            // Ends the loop if something was granted now, if it was cancelled or failed, or if the
            // recovery has handed the product out meanwhile. Otherwise the purchase was an old one
            // that the player has. HandOutAsync has then put the product into _handedOut, so the
            // next round counts as closing and sets the deadline.
            if (*isNew || !result.IsSuccess() || HasArrived(*progress)) {
                progress->Report.IsRecovered = true;
                co_return result;
            }
        } else if (!isClosing) {
            // A failed recovery of a purchase that the player may not have yet goes to the caller,
            // so no second one is bought. During closing the failure is passed over, and the next
            // round tries again.
            recovered.Rethrow();
        }
        // The player has this one already. What follows is told of the purchase that he wants now.
        *progress = {.Report = {.ProductName = productName}, .HandedOutBefore = progress->HandedOutBefore};
        co_await Delay(ClosingPauseSeconds, token, Time::Real);
    }
}

Task<PurchaseResultData> PurchaseService::HandOutAsync(Ref<IPaymentFlowService> service, Ref<PurchaseResult> purchase,
                                                       RewardsHandler handleRewards, Ref<Progress> progress,
                                                       CancellationToken token) {
    auto& report = progress->Report;
    if (purchase->State == PurchaseState::CancelledByUser) {
        Log->Info("Purchase was cancelled by user");
        report.Result = AnalyticsResultConsts::Canceled;
        co_return PurchaseResultData{PurchaseResultStatus::Cancelled};
    }
    // Set before the rewards are handled, so that an error from there on leads to WillBeRecovered
    // and not to Failed.
    progress->IsPaid = true;
    Log->Info("Purchase was completed. Try to handle rewards and acknowledge");
    const auto isRewarded = co_await _rewardsHandler->TryRewardAndAcknowledgeAsync(
        service, purchase, std::move(handleRewards), std::move(token));
    report.TransactionTicket = purchase->TransactionTicket();
    // Nothing was granted or acknowledged in this case, so the purchase is still open for the
    // recovery.
    if (!isRewarded) {
        report.Result = AnalyticsResultConsts::Failed;
        report.ErrorType = "RewardsHandlingFailed";
        co_return PurchaseResultData{PurchaseResultStatus::WillBeRecovered,
                                     "Handling rewards before acknowledge was failed"};
    }
    Log->Info("Purchase was completed successfully");
    report.Result = AnalyticsResultConsts::Success;
    // Remembered until the product is gone from the recovery list. A new request for it then knows
    // that it only has to wait for the closing.
    _handedOut.insert(report.ProductName);
    co_return PurchaseResultData{};
}

bool PurchaseService::HasArrived(const Progress& progress) const {
    const auto& products = _rewardsHandler->HandedOut();
    // The list only grows, so the mark taken at the start stays within it.
    return std::find(products.begin() + static_cast<std::ptrdiff_t>(progress.HandedOutBefore), products.end(),
                     progress.Report.ProductName) != products.end();
}

// Goes from the specific to the general: cancellation, then purchases that are still open, then
// failed transactions, then the table. The order matters, as a failed transaction that can be
// recovered must be caught by IsUnfinished before the check that sends the player to support.
PurchaseResultData PurchaseService::ResultOf(const std::exception_ptr& error, Progress& progress) {
    auto& report = progress.Report;
    const auto* known = As<Exception>(error);
    const auto* standard = As<std::exception>(error);
    // Exceptions of the libraries name themselves, other standard ones go by their class, and
    // anything else leaves the type and the message empty.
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
    // Only logged and not reported as an error, since the purchase can still be completed.
    if (IsUnfinished(error)) {
        Log->Info("Purchase of '" + report.ProductName + "' stays unfinished (" + type + "). Recovery will try again");
        return {PurchaseResultStatus::WillBeRecovered, message};
    }
    if (Is<PaymentTransactionFailedException>(error)) {
        ErrorHandler::Report(Errors::Payments::UnrecoverableTransactionFailedError, message, error);
        return {PurchaseResultStatus::ContactSupport, message};
    }
    // An error that no row matches, such as the timeout thrown in PurchaseAsync, gets the general
    // report below.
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
