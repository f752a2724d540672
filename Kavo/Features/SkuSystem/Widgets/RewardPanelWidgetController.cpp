/*
 * Passes the items of a reward from the registry to the panel view, and on a claim shows copies of
 * the panel's items on the overlay, one after the other, where the items stand on the screen.
 * Initialize() has to come first, as it sets the reward id that UpdateView() looks up.
 */
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetController.h"

namespace Kavo::Features::SkuSystem {

static const ClassLogger Log("RewardPanelWidgetController");

static constexpr double ClaimAnimationDelayBetweenItems = 0.2;

void RewardPanelWidgetController::Initialize(std::string rewardId) {
    _rewardId = std::move(rewardId);
    UpdateView();
}

void RewardPanelWidgetController::UpdateView() {
    View()->Setup(_rewards->GetRewardContent(_rewardId).Skus);
}

Task<> RewardPanelWidgetController::ShowClaimAnimationAsync(CancellationToken token) {
    for (std::size_t i = 0; i < View()->SkuViews().size(); i++) {
        if (i > 0) {
            co_await Delay(ClaimAnimationDelayBetweenItems, token);
        }
        const auto position = View()->SkuViews().at(i)->OwnTransform().Position();
        _overlay->ShowOverlayItem(View()->CopyOf(i), WorldToScreen(position, _camera->WidgetCamera()));
    }
}

void RewardPanelWidgetController::ShowClaimAnimation() {
    Forget(ShowClaimAnimationAsync(_lifetime.Token()), Log, _lifetime.Token());
}

void RewardPanelWidgetController::Dispose() {
    // Stops a run started by ShowClaimAnimation() before the views are cleared that it reads after
    // each pause.
    _lifetime.Cancel();
    if (View()) {
        View()->Clear();
    }
    ViewController::Dispose();
}

}  // namespace Kavo::Features::SkuSystem
