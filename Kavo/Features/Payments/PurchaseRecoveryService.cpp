/*
 * Walks through the channels that can be recovered, asks each for its unfinished purchases and
 * completes them one at a time. A purchase is first recovered by the payment service, then passed
 * to the rewards handler, which grants it and sees to its acknowledgement. Failures are caught per
 * channel and per purchase and turned into reports, so one bad purchase doesn't hold up the next,
 * while cancellation ends the whole run. Observers are told from inside the granting callback, and
 * only of purchases that are granted in full.
 */
#include "Kavo/Features/Payments/PurchaseRecoveryService.h"

#include "Libraries/Halcy.PaymentFlow/Exceptions.h"

namespace Kavo::Features::Payments {

using namespace Halcy::PaymentFlow;

static const ClassLogger Log("PurchaseRecoveryService");

// Picks the report by the type of the error; the first match wins. Errors that leave the purchase
// open become warnings, since a later run can take it up again. A failed transaction that can't be
// recovered, or an error of another type, is reported as an error.
static void Report(const std::string& productName, const std::exception_ptr& error) {
    const auto unfinished = "Recovery of '" + productName + "' stays unfinished";
    const auto* failed = As<PaymentTransactionFailedException>(error);
    if (As<InvalidProductException>(error)) {
        Log->Info("'" + productName + "' was handed out meanwhile");
    } else if (As<PurchaseIsPendingException>(error)) {
        ErrorHandler::Report(Errors::Payments::PurchasePendingWarning, unfinished, error);
    } else if (As<TransactionIncompleteException>(error)) {
        ErrorHandler::Report(Errors::Payments::TransactionIncompleteWarning, unfinished, error);
    } else if (failed && failed->CanRecover()) {
        ErrorHandler::Report(Errors::Payments::RecoverableTransactionWarning, unfinished, error);
    } else if (failed) {
        ErrorHandler::Report(Errors::Payments::UnrecoverableTransactionFailedError, failed->Message(), error);
    } else {
        ErrorHandler::Report(Errors::Payments::PurchaseRecoveryFailedError, "Failed to recover '" + productName + "'",
                             error);
    }
}

Task<> PurchaseRecoveryService::RecoverAsync(RewardsHandler handleRewards, CancellationToken token) {
    for (const auto channel : _factory->RecoverableChannels()) {
        co_await RecoverChannelAsync(channel, handleRewards, token);
    }
}

Task<> PurchaseRecoveryService::RecoverChannelAsync(PaymentChannel channel, RewardsHandler handleRewards,
                                                    CancellationToken token) {
    Ref<IPaymentFlowService> service;
    std::vector<RecoverablePurchase> purchases;
    try {
        // If getting the flow or the list throws, the list stays empty, the loop below has nothing
        // to do, and the next channel gets its turn.
        service = (co_await _provider->GetPaymentFlowAsync(channel, token))->Service();
        purchases = co_await service->GetRecoverablePurchasesAsync(token);
    } catch (const OperationCanceled&) {
        throw;
    } catch (...) {
        ErrorHandler::Report(Errors::Payments::RecoverablePurchasesFetchFailedError,
                             Text::Format("Failed to get recoverable purchases for {0}", channel),
                             std::current_exception());
    }
    for (auto& purchase : purchases) {
        // Copied before the purchase is moved into the call, as the report below still needs it.
        const auto name = purchase.MobileProductName;
        const auto recovered =
            co_await Settled(RecoverPurchaseAsync(service, std::move(purchase), handleRewards, token));
        // Has to come before the report: a cancelled recovery would otherwise be reported as a
        // failure, and the loop would go on to the next purchase.
        token.ThrowIfCancelled();
        if (!recovered.IsCompleted()) {
            Report(name, recovered.Error());
        }
    }
}

Task<> PurchaseRecoveryService::RecoverPurchaseAsync(Ref<IPaymentFlowService> service, RecoverablePurchase purchase,
                                                     RewardsHandler handleRewards, CancellationToken token) {
    const auto name = purchase.MobileProductName;
    const auto start = _clock->Elapsed();
    const auto result = co_await service->RecoverPurchaseAsync(std::move(purchase), token);
    PurchaseEventData report{.Result = AnalyticsResultConsts::Success,
                             .ProductName = name,
                             .TransactionTicket = result->TransactionTicket(),
                             .IsRecovered = true};
    // Covers the recovery call alone; the time spent on rewards and syncing isn't in it.
    report.DurationMs = std::chrono::duration_cast<std::chrono::milliseconds>(_clock->Elapsed() - start).count();
    // If the caller is gone, nobody can hand the purchase out.
    token.ThrowIfCancelled();
    if (result->State == PurchaseState::CancelledByUser) {
        Log->Info("Recovery of '" + name + "' returned cancelled. Skip");
        report.Result = AnalyticsResultConsts::Canceled;
        _techAnalytics->Report(std::move(report));
        co_return;
    }
    if (result->State == PurchaseState::PurchaseCompleted && result->PaymentTransaction->Bundles.empty()) {
        // If this acknowledged the purchase now, the store would forget it, and the player would have paid for nothing.
        throw InvalidOperationError("The server doesn't tell what was bought.");
    }
    // The rewards handler makes one item of each bundle, so this is the size of a full delivery.
    // With 3 bundles of which 1 was handed out before, the callback gets 2 items, 2 differs from
    // 3, and the observers aren't told.
    const auto count = result->PaymentTransaction ? result->PaymentTransaction->Bundles.size() : 0;
    const auto isRewarded = co_await _rewardsHandler->TryRewardAndAcknowledgeAsync(
        service, result,
        [self = Self(this), name, count, handleRewards](const std::vector<SkuItemDataModel>& skus,
                                                        std::int64_t ticket) {
            if (!handleRewards(skus, ticket)) {
                return false;
            }
            // If only some of the items are handed out, the player gets back a part that was lost, and has bought
            // nothing new.
            if (skus.size() == count) {
                self->TellObservers(name, ticket);
            }
            return true;
        },
        std::move(token));
    // A purchase that was already acknowledged counts as rewarded, too, so it is reported here
    // although the callback didn't run.
    if (isRewarded) {
        _techAnalytics->Report(std::move(report));
    }
    Log->Info(Text::Format("Recovery of '{0}' finished. Rewarded: {1}", name, isRewarded));
}

// Observers that fail are reported, and don't keep the player from what he paid for.
void PurchaseRecoveryService::TellObservers(const std::string& productName, std::int64_t transactionTicket) const {
    for (const auto& observer : _observers) {
        RunReporting([&] { observer->OnPurchaseRecovered(productName, transactionTicket); });
    }
}

}  // namespace Kavo::Features::Payments
