/*
 * Fills the panel of rewards in the exit popup and scales it to its area. SetupContent() passes
 * the earned rewards to the view, which only marks itself as not fitted; the next LateUpdate()
 * does the scaling.
 */
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsExitRoundContent.h"

#include "Engine/UI/Layout.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::Round {

COMPONENT(RoundRewardsExitRoundContentView);

void RoundRewardsExitRoundContentView::SetRewards(const std::vector<SkuItemDataModel>& skus) {
    _rewardPanel->Setup(skus);
    _isFitted = false;
}

// Fits the rewards into their area. That has to wait until here, because only what is seen has a size.
void RoundRewardsExitRoundContentView::LateUpdate() {
    // Fits once for each SetRewards() and not in every frame.
    if (!std::exchange(_isFitted, true)) {
        const auto wanted = PreferredSize(_rewardPanel->OwnTransform());
        const auto area = _rewardArea->Size();
        // The same scale for both axes keeps the proportions. If 400 x 100 is wanted and the area
        // is 200 x 100, the least of 1.2, 0.5 and 1 is taken: 0.5.
        _rewardPanel->OwnTransform().SetLocalScale(std::min({_maxRewardScale, area.X / wanted.X, area.Y / wanted.Y}));
    }
}

void RoundRewardsExitRoundContentProvider::Created() {
    Object::Created();
    _roundStarted = _roomEventBus->Subscribe<Room::RoundStartedEvent>(
        this, [](RoundRewardsExitRoundContentProvider* self, const Room::RoundStartedEvent&) {
            self->_isRoundStarted = true;
        });
}

void RoundRewardsExitRoundContentProvider::SetupContent(Handle<IExitRoundConfirmationContentView> view) {
    // Throws std::bad_cast if the view is of another class than the one at ContentViewAssetPath().
    dynamic_cast<RoundRewardsExitRoundContentView&>(*view).SetRewards(EarnedSkus());
}

std::vector<SkuItemDataModel> RoundRewardsExitRoundContentProvider::EarnedSkus() const {
    auto skus = _rewards->GetRewards().Skus;
    std::erase_if(skus, [](const auto& sku) { return SkuExtensions::GetAmount(sku) <= 0; });
    return skus;
}

}  // namespace Kavo::Bingo::Round
