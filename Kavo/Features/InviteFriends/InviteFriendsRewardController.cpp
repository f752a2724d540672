/*
 * Shows a completed tier's reward, waits for a click or a timeout, and then pays it out. Claim
 * pays through TierRewards and tries to queue flying animations from the panel. If none are
 * queued, the pending balance is confirmed on the spot, so the counters get the reward either way.
 */
#include "Kavo/Features/InviteFriends/InviteFriendsRewardController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/InviteFriends/Views/InviteFriendsRewardPopupView.h"
#include "Kavo/Features/SkuSystem/FlyingSkuAnimationExtensions.h"

namespace Kavo::Features::InviteFriends {

COMPONENT(InviteFriendsRewardPopupView);

static constexpr auto viewKey = "Art/popups/kavo-ui-popup-invite-reward/kavo-ui-popup-invite-reward";

Task<> InviteFriendsRewardController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<InviteFriendsRewardPopupView>(viewKey, _placeholder->PopupsContainer, token);
    _view->RewardPanel().Setup(_registry->Normalize({.Skus = Args().Reward.Skus}).Skus);
    auto shown = _view->ShowRewardsAsync(token);
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await std::move(shown);
    co_await _view->AwaitForClickOrTimeout(token);
    // Stands before Claim, so a popup that is cancelled during the wait pays nothing.
    token.ThrowIfCancelled();
    _analytics->TrackAction(UiScreens::InviteFriendsReward, UiButtons::Collect);
    Claim();
    Close();
}

void InviteFriendsRewardController::Claim() {
    const auto rewardId = InviteFriendsRewardIds::GetTierRewardId(Args().TierIndex);
    // Stays false if paying or queueing throws, so the callback below still confirms the balance.
    // It is declared before `rest`, which refers to it until the end of the method.
    bool willFly = false;
    // If no reward flies to the counters, it is added to them at the end.
    const Subscription rest([&] {
        if (!willFly) {
            _pending->ConfirmAll(rewardId);
        }
    });
    // Pays first: if TryPay returns false, no animation is queued.
    willFly = _rewards->TryPay(Args().TierIndex, true) && TryEnqueueRewardAnimations(rewardId);
}

bool InviteFriendsRewardController::TryEnqueueRewardAnimations(const std::string& rewardId) const {
    Lobby::FlyingSkuAnimationBatch batch{
        .Animations = SkuSystem::FlyingSkuAnimationExtensions::FromPanel(
            _view->RewardPanel(), _registry->GetRewardContent(rewardId).Skus, rewardId, *_canvases, *_cameras),
        .Kind = Lobby::FlyingSkuAnimationBatch::Order::Parallel};
    // Nothing on the panel can fly, so Claim has to confirm the balance.
    if (batch.Animations.empty()) {
        return false;
    }
    _flights->Enqueue(std::move(batch));
    return true;
}

}  // namespace Kavo::Features::InviteFriends
