#pragma once

#include "App/Testing/TestApp.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/RewardClaimPopup/ClaimPopupView.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace App {

// Gives the player five coins, which the lobby hands over in a popup as soon as it has time.
inline void OfferGift(const TestApp& app) {
    app.Resolve<Kavo::Features::SkuSystem::IRewardsRegistry>()->SetRewardContent(
        "gift", {{SkuExtensions::Create(SkuId::Coins, 5)}, "gift"});
    app.Resolve<Kavo::Features::SkuSystem::IRewardClaimService>()->ClaimAsPending("gift");
    app.Resolve<Kavo::Features::RewardClaimPopup::IRewardClaimPendingRequests>()->Enqueue(
        {.RewardId = "gift", .Title = {"Common", "common.your-rewards"}});
}

// Counts the popups that hand something over.
inline std::size_t OpenClaims(const TestApp& app) {
    return app.All<Kavo::Features::RewardClaimPopup::ClaimPopupView>().size();
}

}  // namespace App
