#include "Kavo/Features/InviteFriends/InviteFriendsRewardController.h"

#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/UI/SpaceUtils.h"
#include "Kavo/Features/InviteFriends/Views/InviteFriendsRewardPopupView.h"

namespace Kavo::Features::InviteFriends {

COMPONENT(InviteFriendsRewardPopupView);

static constexpr auto viewKey = "Art/popups/kavo-ui-popup-invite-reward/kavo-ui-popup-invite-reward";

Task<> InviteFriendsRewardPopupView::ShowRewardsAsync(CancellationToken token) {
    Sequence sequence;
    double start = 0;
    for (const auto& item : _rewardPanel->SkuViews()) {
        auto& object = item->Owner();
        auto group = object.Get<CanvasGroup>();
        group = group ? group : object.Add<CanvasGroup>();
        group->Alpha = 0;
        sequence.Insert(start, Tween::Fade(group, 1, 0.5));
        start += 0.25;
    }
    return sequence.LinkTo(this).DoneQuietly(std::move(token));
}

Task<> InviteFriendsRewardController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<InviteFriendsRewardPopupView>(viewKey, _placeholder->PopupsContainer, token);
    _view->RewardPanel()->Setup(_registry->Normalize({.Skus = Args().Reward.Skus}).Skus);
    auto shown = _view->ShowRewardsAsync(token);
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await std::move(shown);
    co_await _view->AwaitForClickOrTimeout(token);
    token.ThrowIfCancelled();
    _analytics->TrackAction(UiScreens::InviteFriendsReward, UiButtons::Collect);
    Claim();
    Close();
}

void InviteFriendsRewardController::Claim() {
    const auto rewardId = InviteFriendsRewardIds::GetTierRewardId(Args().TierIndex);
    bool willFly = false;
    // Whatever goes wrong keeps no counter low.
    const Subscription rest([&] {
        if (!willFly) {
            _pending->ConfirmAll(rewardId);
        }
    });
    willFly = _rewards->TryPay(Args().TierIndex, true) && TryEnqueueRewardAnimations(rewardId);
}

bool InviteFriendsRewardController::TryEnqueueRewardAnimations(const std::string& rewardId) const {
    Lobby::FlyingSkuAnimationBatch batch{.Kind = Lobby::FlyingSkuAnimationBatch::Order::Parallel};
    const auto& views = _view->RewardPanel()->SkuViews();
    const auto skus = _registry->GetRewardContent(rewardId).Skus;
    const auto& canvas = _canvases->A2BAnimations()->OwnTransform();
    for (std::size_t i = 0; i < std::min(views.size(), skus.size()); i++) {
        const auto position = SpaceUtils::WorldToUILocalPosition(views[i]->OwnTransform().Position(), canvas,
                                                                 _cameras->UI(), _cameras->UI());
        batch.Animations.push_back({skus[i], {position.X, position.Y}, rewardId});
    }
    if (batch.Animations.empty()) {
        return false;
    }
    _flights->Enqueue(std::move(batch));
    return true;
}

}  // namespace Kavo::Features::InviteFriends
