/*
 * Plays the appearance of bought items, then checks whether the island is complete and, if so,
 * runs the flow for its end before it reports the result. The purchase must already be in the
 * progress model, because both the check and the search for unlocked items read it.
 */
#include "Kavo/Features/Saga/Controllers/BuySceneItemFlowController.h"

#include "Kavo/Features/Saga/Controllers/SagaSceneCompleteFlowController.h"

namespace Kavo::Features::Saga {

Task<> BuySceneItemFlowController::FlowAsync(CancellationToken token) {
    co_await PlayAsync(token);
    token.ThrowIfCancelled();
    if (!_completion->IsCurrentSceneCompleted()) {
        Complete(BuySceneItemFlowResult::SceneNotFinished);
        co_return;
    }
    co_await ExecuteAndWaitResultAsync<SagaSceneCompleteFlowController>(token);
    token.ThrowIfCancelled();
    Complete(_completion->IsAllContentCompleted() ? BuySceneItemFlowResult::AllScenesCompleted
                                                  : BuySceneItemFlowResult::SceneFinished);
}

Task<> BuySceneItemFlowController::PlayAsync(CancellationToken token) {
    _input->Lock("SagaSceneByItem");
    // Unlocks when PlayAsync ends, also by an error or a cancellation, and so before the end of
    // the island is played.
    const Subscription unlock([input = _input] { input->Unlock("SagaSceneByItem"); });
    const auto& items = Args().Items;
    if (items.size() == 1) {
        co_await _animations->AnimateAsync(ItemPurchasedAnimation{items[0], UnlockedBy(items[0])}, token);
        co_return;
    }
    AllItemsPurchasedAnimation all;
    // Several items bought together are shown in one animation, without naming what they unlock.
    std::ranges::transform(items, std::back_inserter(all.Items),
                           [](const auto& item) { return ItemPurchasedAnimation{item, {}}; });
    co_await _animations->AnimateAsync(std::move(all), token);
}

// Lists items that became available through this very purchase. If C needs A and B, buying A alone
// yields nothing, and buying B afterwards yields C. An unknown island or missing progress yields
// an empty list.
std::vector<std::string> BuySceneItemFlowController::UnlockedBy(const SagaItemData& item) const {
    std::vector<std::string> unlocked;
    const auto scene = _saga->GetSagaSceneData(_progression->CurrentSceneId());
    const auto* progression = _progression->GetSceneProgression(_progression->CurrentSceneId());
    const auto isPurchased = [&](const std::string& id) { return progression && progression->HasPurchased(id); };
    for (const auto& other : scene ? scene->Items : std::vector<SagaItemData>()) {
        if (!isPurchased(other.Id) && std::ranges::find(other.Prerequisites, item.Id) != other.Prerequisites.end() &&
            std::ranges::all_of(other.Prerequisites, isPurchased)) {
            unlocked.push_back(other.Id);
        }
    }
    return unlocked;
}

}  // namespace Kavo::Features::Saga
