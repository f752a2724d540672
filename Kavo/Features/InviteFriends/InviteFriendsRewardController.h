/*
 * Declares the popup that hands over a tier's reward, and the arguments it is opened with. The
 * invite popup opens it after the step and its reward have been stored, so it only presents and
 * pays what is already earned. What it shows comes from the arguments' reward, whereas what it
 * pays is found by the tier index.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/FeatureManager/Api/OvraDataModels.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/InviteFriends/TierRewards.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::InviteFriends {

// Declared only, so that users of this header don't depend on the view.
class InviteFriendsRewardPopupView;

struct InviteFriendsRewardControllerArguments {
    // Fills the panel; it may be empty if the tier has no reward.
    OvraRewardsDataModel Reward;
    // The tier just completed, not the one that the player is in now. The reward's id is made from
    // it.
    std::int32_t TierIndex = 0;
    std::string EventId;
};

// Hands over the reward for a completed tier. It flies to its counters when the lobby is back.
class InviteFriendsRewardController final : public SuspendableViewController<InviteFriendsRewardControllerArguments> {
public:
    InviteFriendsRewardController(Ref<UIPlaceholder> placeholder, Ref<ICanvasProvider> canvases,
                                  Ref<ICameraProvider> cameras, Ref<SkuSystem::IPendingBalanceService> pending,
                                  Ref<SkuSystem::IRewardsRegistry> registry, Ref<TierRewards> rewards,
                                  Ref<Lobby::IPendingRewardAnimations> flights, Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _canvases(std::move(canvases)),
          _cameras(std::move(cameras)),
          _pending(std::move(pending)),
          _registry(std::move(registry)),
          _rewards(std::move(rewards)),
          _flights(std::move(flights)),
          _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Runs once per popup, after the click or timeout, while the view is still there for the
    // animations to start from.
    void Claim();
    // Returns false if there is nothing to animate; the caller must then see to the counters
    // itself.
    bool TryEnqueueRewardAnimations(const std::string& rewardId) const;

    const Ref<UIPlaceholder> _placeholder;
    const Ref<ICanvasProvider> _canvases;
    const Ref<ICameraProvider> _cameras;
    const Ref<SkuSystem::IPendingBalanceService> _pending;
    const Ref<SkuSystem::IRewardsRegistry> _registry;
    const Ref<TierRewards> _rewards;
    const Ref<Lobby::IPendingRewardAnimations> _flights;
    const Ref<IUiAnalyticsTracker> _analytics;
    // Set by FlowAsync once the view has loaded; Claim relies on it.
    Handle<InviteFriendsRewardPopupView> _view;
};

}  // namespace Kavo::Features::InviteFriends
