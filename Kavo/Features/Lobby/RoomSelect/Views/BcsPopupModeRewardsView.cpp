/*
 * Shows the rewards of a mode and swaps them when the mode changes. ApplyRewards() stores the new
 * data and sets the coins at once. The cells are then rebuilt directly, or shrink first, are
 * rebuilt from the stored data and grow again. Both halves of that animation use the same sequence
 * field, so a new call must finish them before it replaces the data.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupModeRewardsView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Utility/SceneObjects.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsRewardTooltip.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsRewardSlot);
COMPONENT(BcsPopupModeRewardsView);

void BcsPopupModeRewardsView::ApplyRewards(OrderedMap<SkuId, int> rewards, int modeIndex,
                                           Quest::QuestObjectiveType questObjective, bool animate) {
    // Completes a change that still runs. That takes two turns, because the end of its first half starts the second.
    while (_change.IsAlive()) {
        _change.Kill(Tween::Complete);
    }
    _rewards = std::move(rewards);
    _modeIndex = modeIndex;
    _questObjective = questObjective;
    const auto coins = _rewards.find(SkuId::Coins);
    _coinsReward->SetActive(coins != _rewards.end());
    if (coins != _rewards.end()) {
        _coinsRewardText->Text =
            "x" + SkuSystem::SkuAmountFormatter::Format(coins->second, SkuSystem::SkuAmountFormat::Full);
    }
    // Without cells there is nothing to shrink, so the first rewards appear at full size.
    if (!animate || _cells.empty()) {
        Rebuild();
        return;
    }
    ScaleCells(1, 0, Ease::InBack);
    // The old cells must stay until they have shrunk, so the rebuild waits for the end. The second
    // ScaleCells() then works on the new cells and puts its own sequence into _change.
    _change.OnComplete(this, [](BcsPopupModeRewardsView* self) {
        self->Rebuild();
        self->ScaleCells(0, 1, Ease::OutBack);
    });
}

void BcsPopupModeRewardsView::ScaleCells(float from, float to, Ease ease) {
    Sequence change;
    for (const auto& cell : _cells) {
        change.Join(Tween::Scale(cell, to, ScaleDuration).From(from).Eased(ease));
    }
    change.LinkTo(this);
    _change = change;
}

void BcsPopupModeRewardsView::Rebuild() {
    for (const auto& cell : std::exchange(_cells, {})) {
        Destroy(&cell->Owner());
    }
    for (const auto& slot : Owner().AllInChildren<BcsRewardSlot>(true)) {
        // An empty filter takes all rewards in the order of the map, and the loop below has
        // nothing to do. With a filter, SKUs that this mode doesn't pay are passed over.
        if (slot->Filter.empty()) {
            for (const auto& [skuId, amount] : _rewards) {
                Add(*slot, skuId, amount);
            }
        }
        for (const auto skuId : slot->Filter) {
            if (auto reward = _rewards.find(skuId); reward != _rewards.end()) {
                Add(*slot, skuId, reward->second);
            }
        }
    }
}

void BcsPopupModeRewardsView::Add(const BcsRewardSlot& slot, SkuId skuId, int amount) {
    // Coins get no cell even if a filter names them, because they have their own label.
    if (skuId == SkuId::Coins) {
        return;
    }
    auto cell = _cells.emplace_back(Instantiate(_skuContainerPrefab, &slot.Owner()));
    cell->SetMode(_modeIndex);
    cell->SetTooltip(BcsRewardTooltip::Format(skuId, amount, _questObjective));
    auto sku = Instantiate(_skuViewPrefab, cell->Content().Get());
    sku->SetSku(SkuExtensions::Create(skuId, amount), "", skuId == SkuId::RoomTarget ? _roomTargetSprite : nullptr);
    StretchToParent(sku->OwnTransform());
}

}  // namespace Kavo::Features::Lobby
