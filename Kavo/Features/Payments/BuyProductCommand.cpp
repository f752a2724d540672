/*
 * Carries a purchase from the payment to the claimed reward. ExecuteAsync pays with money through
 * the purchase service or from the balances in a storage transaction, and both ways end in a
 * status with, after a success, the id of the reward. That id leads to the claim over the lobby's
 * home page, while a failure leads to a notice. Overlays, the waiting sign and the pending rewards
 * are cleaned up by Subscriptions or after Settled, so that a cancellation doesn't leave them
 * behind.
 */
#include "Kavo/Features/Payments/BuyProductCommand.h"

#include "Engine/Assets/Template.h"
#include "Kavo/Features/Payments/TryCommit.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::Payments {

static const ClassLogger Log("BuyProductCommand");

Task<BuyProductResult> BuyProductCommand::ExecuteAsync(BuyProductRequest request, CancellationToken token) {
    // The reward is shown over the lobby, whose own popups wait until then.
    const auto gate = _gate->Lock();
    BuyProductResult result;
    if (request.IsPaidWithMoney()) {
        // Dims only if no overlay is visible yet, so that backdrops don't add up.
        const auto backdrop = _overlays->IsOverlayVisible() ? Backdrop::Transparent : Backdrop::Dim;
        result = co_await PayWithMoneyAsync(request, backdrop, token);
    } else {
        result = PayWithBalance(request);
    }
    // The payment is settled by now. If the token is cancelled during the claim or a notice, the
    // task ends without a result, but nothing is paid back.
    switch (result.Status) {
        case BuyProductStatus::Success:
            // With money, the id is empty if the purchase succeeds without a call of the grant.
            if (result.RewardId) {
                co_await ShowClaimAsync(*result.RewardId, std::move(request), std::move(token));
            }
            break;
        case BuyProductStatus::Failed:
            co_await ShowNoticeAsync("common.error", "common.purchase-failed", std::move(token));
            break;
        case BuyProductStatus::WillBeRecovered:
            co_await ShowNoticeAsync("common.purchase-recovery-will-proceed.title",
                                     "common.purchase-recovery-will-proceed.message", std::move(token));
            break;
        case BuyProductStatus::ContactSupport:
            co_await ShowNoticeAsync("common.purchase-contact-support.title", "common.purchase-contact-support.message",
                                     std::move(token));
            break;
        case BuyProductStatus::Cancelled:
        // Says nothing: the player cancelled himself, or the caller has to tell him that he can't
        // pay.
        case BuyProductStatus::Refused:
            break;
    }
    co_return result;
}

BuyProductResult BuyProductCommand::PayWithBalance(const BuyProductRequest& request) const {
    // Opened before the price is taken, because leaving without a commit undoes what was written
    // since. If 80 of 100 coins are paid and the grant then refuses, the player has 100 again.
    auto transaction = _storage->BeginTransaction();
    if (!request.TryPay()) {
        return {BuyProductStatus::Refused, {}};
    }
    // ForBalance wraps its grant so that it ignores both arguments, hence the empty list and the
    // 0.
    const auto rewardId = request.GrantRewards({}, 0);
    try {
        // A missing id skips the commit. That, a commit that returns false and one that throws all
        // end in Failed.
        if (rewardId && TryCommit(*_storage, transaction)) {
            return {BuyProductStatus::Success, rewardId};
        }
    } catch (...) {
        LogTaskError(Log, std::current_exception());
    }
    return {BuyProductStatus::Failed, {}};
}

Task<BuyProductResult> BuyProductCommand::PayWithMoneyAsync(BuyProductRequest request, Backdrop backdrop,
                                                            CancellationToken token) {
    // Pushed before the first wait, so the overlay is there as soon as the call returns to the one
    // who tapped.
    const auto overlay = _overlays->PushOverlay(backdrop, token);
    const Subscription pop(
        [overlays = _overlays, overlay] { Forget(overlays->PopOverlayAsync(overlay, {}), Log, {}); });
    // Shows that the game is waiting, as the server may take long. The app store's sheet lies over the sign.
    const auto sign = Instantiate(Assets::Load<Template<>>("Styles/Waiting"), nullptr);
    // Declared after `pop` and therefore run before it: first the sign goes, then the overlay
    // begins to close.
    const Subscription removeSign([sign] { Destroy(sign); });

    // Begins while the backdrop still fades in. The purchase has to know of all that arrives after the tap.
    const auto granted = std::make_shared<std::optional<std::string>>();
    // The callback owns copies of the grant and of the pointer to `granted`, so it refers to
    // nothing in this coroutine's frame. Its false tells the purchase service that the grant has
    // refused.
    const auto purchase = co_await _purchases->PurchaseAsync(
        *request.Data,
        [granted, grant = request.GrantRewards](const std::vector<SkuItemDataModel>& rewards, std::int64_t ticket) {
            *granted = grant(rewards, ticket);
            return granted->has_value();
        },
        token);
    switch (purchase.Status) {
        case PurchaseResultStatus::Success:
            co_return BuyProductResult{BuyProductStatus::Success, *granted};
        case PurchaseResultStatus::Failed:
            co_return BuyProductResult{BuyProductStatus::Failed, {}};
        case PurchaseResultStatus::WillBeRecovered:
            co_return BuyProductResult{BuyProductStatus::WillBeRecovered, {}};
        case PurchaseResultStatus::ContactSupport:
            co_return BuyProductResult{BuyProductStatus::ContactSupport, {}};
        case PurchaseResultStatus::Cancelled:
            break;
    }
    co_return BuyProductResult{BuyProductStatus::Cancelled, {}};
}

Task<> BuyProductCommand::ShowNoticeAsync(const char* title, const char* message, CancellationToken token) {
    return _showPopup->ShowAsync<UI::GenericErrorPopupController>(
        {{"Common", title}, {"Common", message}, {"Common", "common.ok"}}, std::move(token), ShowingBehaviour::Alert());
}

// Waits for its turn, puts an entry on the presentation chain and an overlay over the screen,
// shows the claim, and then takes both away again, whether the claim went well or not.
Task<> BuyProductCommand::ShowClaimAsync(std::string rewardId, BuyProductRequest request, CancellationToken token) {
    if (request.FlyingSkuCancellationToken.CanBeCancelled()) {
        token = request.FlyingSkuCancellationToken;
    }
    // Adds the whole reward to the counters in the end. What hasn't flown there could never be spent otherwise.
    const Subscription confirm([pending = _pending, rewardId] { pending->ConfirmAll(rewardId); });
    // `confirm` stands before this first wait, so a reward is confirmed even if the token is
    // cancelled while another claim has its turn. It holds its own copy of `rewardId`, which is
    // moved away below.
    const auto turn = co_await _claiming.Enter(token);
    const auto entry = co_await _chain->PushAsync({}, {.Others = true}, token);
    const auto overlay = _overlays->PushOverlay(Backdrop::Transparent, token);
    // Settled keeps a failure or a cancellation as a value. A plain co_await would throw past the
    // lines that close the entry and pop the overlay.
    const auto claim = co_await Settled(ShowClaimOverHomeAsync(std::move(rewardId), std::move(request), token));
    // Closes with an empty token, as `token` may already be cancelled here.
    const auto closed = co_await Settled(_chain->CloseAsync(entry, {}));
    Forget(_overlays->PopOverlayAsync(overlay, {}), Log, {});
    if (claim.IsFailed()) {
        // When the lobby closes, its pages go first, and the token is cancelled only in the next frame. This waits for
        // that, because a lobby that closes is no failure.
        co_await NextFrame(token);
    }
    // The claim's own error goes first; one from closing surfaces only if the claim went well.
    claim.Rethrow();
    closed.Rethrow();
}

Task<> BuyProductCommand::ShowClaimOverHomeAsync(std::string rewardId, BuyProductRequest request,
                                                 CancellationToken token) {
    if (request.BeforeClaim) {
        request.BeforeClaim();
    }
    // `origin` is where the way back leads. If the claim throws or is cancelled, GoBackAsync isn't
    // reached.
    const auto origin = co_await _pages->GoHomeAsync(token);
    co_await _chain->RevealScreenAsync(token);
    // `token` is the one that ShowClaimAsync chose, so the popup and the flights end together.
    co_await _showPopup->ShowAsync<RewardClaimPopup::RewardClaimPopupController>(
        {.RewardId = std::move(rewardId),
         .Title = request.ClaimTitle,
         .FlyingSkuCancellationToken = token,
         .ShouldWaitForFlyingSkuAnimations = true},
        token, {.Backdrop = Backdrop::Transparent, .HideActiveScreen = false});
    co_await _pages->GoBackAsync(origin, token);
}

}  // namespace Kavo::Features::Payments
