#include "Kavo/Features/Lobby/PurchaseRecovery/PurchaseRecoveryController.h"

#include "Base/Guid.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"

namespace Kavo::Features::Lobby {

Task<> PurchaseRecoveryController::FlowAsync(CancellationToken token) {
    // What isn't shown is counted at once.
    const Subscription confirm([this] { _pending->ConfirmAll(_granted); });
    co_await _login->WaitForLoginAsync(token);
    token.ThrowIfCancelled();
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
            token, ShowingBehaviour::WhenIdle(PresentationPriority::Normal));
        _granted.erase(_granted.begin());
    }
    Complete();
}

void PurchaseRecoveryController::Grant(const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket) {
    if (skus.empty()) {
        return;
    }
    const auto rewardId = SkuSystem::RewardIds::PurchaseRecoveryReward + ("_" + Guid::New().Digits());
    _rewards->SetRewardContent(rewardId, {skus, rewardId});
    const auto context =
        _context->CreateContext("Store", SkuSystem::BalanceMovementConsts::ActionPurchase, transactionTicket);
    _claims->ClaimAsPending(rewardId);
    // What is taken back comes again with the next recovery.
    _storage->RunAfterCommit(this, [rewardId](auto* self) { self->_granted.push_back(rewardId); });
}

}  // namespace Kavo::Features::Lobby
