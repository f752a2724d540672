/*
 * Walks the items below its object and starts the show of each, then waits for its end or only for
 * the item's delay.
 */
#include "Kavo/Core/UI/Transitions/UiConstructionSequenceView.h"

namespace Kavo::Core {

COMPONENT(TransitionItem);
COMPONENT(UiConstructionSequenceView);

Task<> UiConstructionSequenceView::ConstructAsync(CancellationToken token) {
    co_await Quietly(Delay(StartDelay, token));
    for (const auto& item : Owner().AllInChildren<TransitionItem>(true)) {
        // Cancelled waits end quietly here, so the loop has to look at the token itself.
        if (token.IsCancelled()) {
            co_return;
        }
        auto showing = item->Get<TransitionView>()->ShowAsync(token);
        if (item->ShouldWaitForComplete) {
            co_await Quietly(std::move(showing));
        } else {
            Forget(std::move(showing));
            co_await Quietly(Delay(item->DelaySeconds, token));
        }
    }
}

}  // namespace Kavo::Core
