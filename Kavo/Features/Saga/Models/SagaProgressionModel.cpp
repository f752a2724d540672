/*
 * Changes the player's progress in memory: the id of his island, and one record for each island he
 * has something on. Buying, restarting, claiming the reward and switching the island end with
 * Tell(), while adding or removing a record raises no change. Methods that write go through
 * Current(), so they also work on an island that has no record yet.
 */
#include "Kavo/Features/Saga/Models/SagaProgressionModel.h"

namespace Kavo::Features::Saga {

using SkuSystem::BalanceMovementConsts::ActionBuyItem;
using SkuSystem::BalanceMovementConsts::SourceIdTbd;

static const ClassLogger Log("SagaProgressionModel");

void SagaProgressionModel::Init(SagaProgressionDto progression) {
    _progression = std::move(progression);
    SetInitialized();
    Tell();
}

std::optional<std::string> SagaProgressionModel::EventId() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry ? std::optional(entry->EventId) : std::nullopt;
}

void SagaProgressionModel::SetCurrentScene(std::string sceneId) {
    _progression.CurrentSceneId = std::move(sceneId);
    Tell();
}

bool SagaProgressionModel::BuyItem(const std::string& itemId, int itemPrice) {
    // Held until the method returns, so it is alive while TrySpend() runs.
    const auto context = _context->CreateContext("Saga", ActionBuyItem, SourceIdTbd, CurrentSceneId(), itemId);
    // A price of 0 or less never reaches the balance service. The stars are spent before the item
    // is recorded, so a refusal leaves the progress untouched.
    if (itemPrice > 0 && !_balances->TrySpend(SkuId::Stars, itemPrice)) {
        Log->Error(Text::Format("Not enough stars to buy item '{0}' for {1} stars.", itemId, itemPrice));
        return false;
    }
    // Appending keeps the order of buying, which SagaSceneDataProvider::PurchasedItemsIds() passes
    // on.
    Current().PurchasedItems.push_back(itemId);
    Tell();
    return true;
}

SagaSceneProgressionDto* SagaProgressionModel::GetSceneProgression(std::string_view sceneId) {
    auto& all = _progression.SceneProgressions;
    const auto found = std::ranges::find(all, sceneId, &SagaSceneProgressionDto::Id);
    return found == all.end() ? nullptr : &*found;
}

SagaSceneProgressionDto& SagaProgressionModel::GetOrAddSceneProgression(const std::string& sceneId) {
    auto* known = GetSceneProgression(sceneId);
    // Growing the vector may move its records, which is why pointers and references taken earlier
    // no longer hold.
    return known ? *known : _progression.SceneProgressions.emplace_back(SagaSceneProgressionDto{.Id = sceneId});
}

void SagaProgressionModel::RemoveSceneProgression(std::string_view sceneId) {
    std::erase_if(_progression.SceneProgressions, [&](const auto& scene) { return scene.Id == sceneId; });
}

int SagaProgressionModel::CurrentScenePurchasedItemsCount() {
    // Looks without adding, so counting leaves no empty record behind.
    const auto* current = GetSceneProgression(CurrentSceneId());
    return current ? static_cast<int>(current->PurchasedItems.size()) : 0;
}

void SagaProgressionModel::RestartCurrentScene() {
    // Replaces the whole record, so the bought items and the claimed reward go together; the
    // player stays on the island.
    Current() = {.Id = CurrentSceneId()};
    Tell();
}

void SagaProgressionModel::MarkCurrentSceneRewardClaimed() {
    Current().IsRewardClaimed = true;
    Tell();
}

}  // namespace Kavo::Features::Saga
