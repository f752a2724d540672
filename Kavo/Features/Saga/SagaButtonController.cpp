/*
 * Keeps the lobby's saga button in step with the map, the player's progress and the balances. A
 * change of the map or the progress redraws the whole button through Refresh, while a change of
 * the stars recounts just the alert. Both paths get the island from Scene, whose null also stands
 * for a missing view, so View() is used only after that check.
 */
#include "Kavo/Features/Saga/SagaButtonController.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaButtonController");

void SagaButtonController::Initialize() {
    AddDisposable(_saga->Changed().Subscribe(this, &SagaButtonController::Refresh));
    AddDisposable(_progression->Changed().Subscribe(this, &SagaButtonController::Refresh));
    AddDisposable(_balances->BalanceChanged().Subscribe(
        this, [](SagaButtonController* self, SkuId skuId, int, int) { self->OnBalanceChanged(skuId); }));
}

Ref<const SagaSceneData> SagaButtonController::Scene() const {
    return View() && _saga->IsInitialized() && _progression->IsInitialized()
               ? _saga->GetSagaSceneData(_progression->CurrentSceneId())
               : nullptr;
}

void SagaButtonController::Refresh() {
    const auto scene = Scene();
    if (!scene) {
        if (_progression->IsInitialized() && _saga->ScenesCount() > 0) {
            Log->Error("Saga scene " + _progression->CurrentSceneId() + " data is null");
        }
        return;
    }
    // Without a server, the next island's items may not be known yet.
    const bool isKnown = !scene->Items.empty();
    if (!isKnown || _completion->IsAllContentCompleted()) {
        // With everything completed on island 4 the button announces 5. On an island 5 without
        // items it announces 5 itself, hence no step further.
        View()->ShowComingSoonState(scene->Number + (isKnown ? 1 : 0));
        View()->UpdateAlert(0);
    } else {
        View()->UpdateSceneData(scene->Number, _progression->CurrentScenePurchasedItemsCount(), scene->ItemsCount());
        View()->UpdateAlert(CountAffordableItems(*scene));
    }
}

void SagaButtonController::OnBalanceChanged(SkuId skuId) {
    if (const auto scene = skuId == SkuId::Stars ? Scene() : nullptr) {
        View()->UpdateAlert(CountAffordableItems(*scene));
    }
}

int SagaButtonController::CountAffordableItems(const SagaSceneData& scene) const {
    const auto* progression = _progression->GetSceneProgression(scene.Id);
    const auto isPurchased = [&](const std::string& id) { return progression && progression->HasPurchased(id); };
    const auto stars = _balances->GetBalance(SkuId::Stars);
    // Each item is held against the whole balance, not against what the others would leave: with 3
    // stars, two items for 2 stars count as 2.
    return static_cast<int>(std::ranges::count_if(scene.Items, [&](const auto& item) {
        return !isPurchased(item.Id) && item.StarsPrice <= stars &&
               std::ranges::all_of(item.Prerequisites, isPurchased);
    }));
}

}  // namespace Kavo::Features::Saga
