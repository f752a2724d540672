/*
 * Looks for interrupted purchases in a loop, pays them and shows a popup for each. FlowAsync waits
 * for the login and then alternates between RecoverAsync and PauseAsync. Grant, called back during
 * a recovery, fills _granted, and RecoverAsync empties it popup by popup. OnUnfinished can cut the
 * pause short at any time.
 */
#include "Kavo/Features/Lobby/PurchaseRecovery/PurchaseRecoveryController.h"

#include "Base/Guid.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"

namespace Kavo::Features::Lobby {

static const ClassLogger Log("PurchaseRecoveryController");

void PurchaseRecoveryController::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(
        _events->Subscribe<Payments::PurchaseUnfinishedEvent>(this, &PurchaseRecoveryController::OnUnfinished));
}

Task<> PurchaseRecoveryController::FlowAsync(CancellationToken token) {
    co_await _login->WaitForLoginAsync(token);
    token.ThrowIfCancelled();
    while (true) {
        co_await TryAsync(RecoverAsync(token), Log, token);
        // The pause starts only after the recovery has ended, so time spent on open popups does
        // not count towards it.
        co_await PauseAsync(token);
    }
}

void PurchaseRecoveryController::OnUnfinished(const Payments::PurchaseUnfinishedEvent&) {
    // Set before the cancel, because the loop in PauseAsync reads it for its next delay. If a
    // recovery is running instead, the next pause starts from this value.
    _pauseSeconds = FirstPauseSeconds;
    _pause.Cancel();
}

Task<> PurchaseRecoveryController::PauseAsync(CancellationToken token) {
    // A purchase that stays unfinished cancels the pause, and a short one begins.
    do {
        token.ThrowIfCancelled();
        _pause = CancellationSource(token);
    } while (!co_await Quietly(Delay(_pauseSeconds, _pause.Token())));
    // Reached only after a full delay: 10 seconds are followed by 20, then 40, until OnUnfinished
    // resets the value.
    _pauseSeconds *= 2;
}

Task<> PurchaseRecoveryController::RecoverAsync(CancellationToken token) {
    // At the end, the counters show the rewards that no popup has shown.
    const Subscription confirm([this] { _pending->ConfirmAll(std::exchange(_granted, {})); });
    co_await _purchases->RecoverAsync(
        [this](const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket) {
            Grant(skus, transactionTicket);
            return true;
        },
        token);
    while (!_granted.empty()) {
        token.ThrowIfCancelled();
        co_await _showPopup->ShowAsync<RewardClaimPopup::RewardClaimPopupController>(
            {.RewardId = _granted.front(),
             .Title = {"Common", "common.purchase-recovery.title"},
             .FlyingSkuCancellationToken = Args()},
            token, ShowingBehaviour::WhenIdleOrOnPage(PresentationPriority::Normal));
        // Removed only after its popup has ended. If the popup is cancelled, the reward is still
        // in the list and is confirmed on the way out.
        _granted.erase(_granted.begin());
    }
}

void PurchaseRecoveryController::Grant(const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket) {
    if (skus.empty()) {
        return;
    }
    // The new Guid keeps two purchases from sharing a reward, even when they contain the same
    // items.
    const auto rewardId = SkuSystem::RewardIds::PurchaseRecoveryReward + ("_" + Guid::New().Digits());
    _rewards->SetRewardContent(rewardId, {skus, rewardId});
    // Held until the function returns, so that it spans the claim below.
    const auto context =
        _context->CreateContext("Store", SkuSystem::BalanceMovementConsts::ActionPurchase, transactionTicket);
    _claims->ClaimAsPending(rewardId);
    // If the transaction is discarded, no popup is shown: the next recovery grants the reward again.
    _storage->RunAfterCommit(this, [rewardId](auto* self) { self->_granted.push_back(rewardId); });
}

}  // namespace Kavo::Features::Lobby
