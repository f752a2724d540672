/*
 * Hides the panel's items by their alpha and fades them in at staggered starts, adding a
 * CanvasGroup where a view has none.
 */
#include "Kavo/Features/SkuSystem/Widgets/RewardPopupView.h"

#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Features::SkuSystem {

Task<> RewardPopupView::ShowRewardsAsync(CancellationToken token) {
    constexpr double FadeSeconds = 0.5;
    constexpr double IntervalSeconds = 0.25;
    Sequence fades;
    double start = 0;
    for (const auto& view : _rewardPanel->SkuViews()) {
        auto group = view->Get<CanvasGroup>();
        if (!group) {
            group = view->Owner().Add<CanvasGroup>();
        }
        group->Alpha = 0;
        fades.Insert(start, Tween::Fade(group, 1, FadeSeconds));
        start += IntervalSeconds;
    }
    // start is still 0 if the panel is empty, and there is nothing to wait for.
    return start > 0 ? fades.LinkTo(this).Done(std::move(token)) : ReadyTask();
}

}  // namespace Kavo::Features::SkuSystem
