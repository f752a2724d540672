/*
 * Starts two tweens of equal length that move a reward panel to a new height and scale it by its
 * number of rewards.
 */
#include "Kavo/Features/SkuSystem/Widgets/LonelyRewards.h"

namespace Kavo::Features::SkuSystem {

void MoveLonelyRewards(const Handle<RewardPanelWidgetView>& rewards, float y) {
    constexpr double seconds = 0.35;
    constexpr float largest = 1.5f;
    constexpr float fitting = 4.5f;  // so many rewards fill the screen's width
    const auto place = rewards->OwnTransform().LocalPosition();
    Tween::LocalMove(rewards, {place.X, y, place.Z}, seconds).Eased(Ease::OutBack);
    // Counts at least 1, to avoid a division by zero. Two rewards give 2.25, capped at 1.5; four
    // give 1.125; five or more stay at 1.
    const auto count = static_cast<float>(std::max<std::size_t>(rewards->SkuViews().size(), 1));
    Tween::Scale(rewards, std::clamp(fitting / count, 1.0f, largest), seconds).Eased(Ease::OutBack);
}

}  // namespace Kavo::Features::SkuSystem
