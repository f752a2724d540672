/*
 * Flies an object to a card's cell when a power-up hits it, and lets the card react on arrival.
 * PlayFlyingObjectAnimationAsync gathers the flight's parts and gives them to the player, which
 * calls OnArrived through the item. Impact effects come from pools, one for each template, and
 * return there when their resource is released. Dispose empties the pools, and effects that are
 * still out are destroyed when they come back.
 */
#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"

namespace Kavo::Bingo {

using Round::PowerUpType;

static const ClassLogger Log("BingoFlyingObjectsAnimator");

static constexpr double PowerUpFlyItemAnimationDelay = 0.14;
// Applies to each pool by itself, not to their sum.
static constexpr std::size_t MaxIdleFx = 10000;

void BingoFlyingObjectsAnimator::Dispose() {
    // Takes the pools out of the member before clearing them, so that an effect released from now
    // on finds no pool.
    for (auto& [tree, pool] : std::exchange(_itemFxPools, {})) {
        pool.Clear();
    }
}

static const char* PresetFor(PowerUpType type) {
    // Candy flies like the other power-ups, although OnArrived gives it the wave of Bomb and
    // Gacha.
    return type == PowerUpType::Bomb    ? PresetIds::PowerUpToCellBomb
           : type == PowerUpType::Gacha ? PresetIds::PowerUpToCellGacha
                                        : PresetIds::PowerUpToCell;
}

Task<> BingoFlyingObjectsAnimator::PlayFlyingObjectAnimationAsync(PowerUpType powerUpType,
                                                                  Handle<BingoCards::ICardCellView> cell,
                                                                  Handle<BingoCards::ICardView> card,
                                                                  CancellationToken token) {
    auto player = _powerUpA2BFxProvider->PowerUpA2bFxView();
    auto settings = _powerUpA2BFxProvider->PowerUpFlyingObjectsByTypeSettings();
    if (!player || !settings) {
        co_return;
    }
    player->Initialize(_cameraProvider);
    const auto* object = settings->GetFlyingObjectDataByType(powerUpType);
    // The order matters: token and cell are looked at after the delay, as the round may be
    // cancelled or the cell destroyed during it.
    if (!object || !co_await Quietly(Delay(PowerUpFlyItemAnimationDelay, token)) || token.IsCancelled() || !cell) {
        co_return;
    }
    PowerUps::FlyingItemData item{
        .MotionPreset = _presetProvider->GetPresetById(PresetFor(powerUpType)),
        .FlyingItem = Instantiate(object->FlyingObject, _containerProvider->A2BAnimation3D().Get()),
        .ItemFx = object->Fx ? TakeFx(object->Fx) : InstanceResource(),
        .Target = cell->TileTransform(),
        .OnItemComplete = [self = Self(this), powerUpType, cell, card,
                           token] { self->OnArrived(powerUpType, cell, card, token); },
        .PowerUpType = powerUpType};
    // Inactive before the player gets it, so that it isn't seen standing in the container.
    item.FlyingItem->Owner().SetActive(false);
    co_await player->PlayA2bItemSequence(std::move(item), std::move(token));
}

InstanceResource BingoFlyingObjectsAnimator::TakeFx(const Template<PowerUps::PoolableImpactFx>& fx) {
    // Power-ups that use the same template share its pool, since the key is the template's tree
    // and not the type.
    const auto* tree = &fx.Tree();
    auto pool = _itemFxPools.find(tree);
    if (pool == _itemFxPools.end()) {
        pool = _itemFxPools.emplace(tree, CreateObjectPool(fx, _containerProvider->A2BAnimation3D(), MaxIdleFx)).first;
    }
    auto effect = pool->second.Get();
    // Keeps the key instead of a reference to the pool, which Dispose may have removed by the time
    // the effect is released.
    return {&effect->Owner(), Subscription([self = Self(this), tree, effect] {
                // Once the animator is disposed it has no pools, and the effect is destroyed.
                auto back = self->_itemFxPools.find(tree);
                // The effect itself may be gone too; then there is nothing to give back or
                // destroy.
                if (effect && back != self->_itemFxPools.end()) {
                    back->second.Release(effect);
                } else if (effect) {
                    Destroy(&effect->Owner());
                }
            })};
}

void BingoFlyingObjectsAnimator::OnArrived(PowerUpType powerUpType, const Handle<BingoCards::ICardCellView>& cell,
                                           const Handle<BingoCards::ICardView>& card, const CancellationToken& token) {
    // The card may have been destroyed during the flight.
    if (!card) {
        return;
    }
    // Neither animation is awaited, so bounce and wave run side by side and the flight doesn't
    // wait for them.
    Forget(card->CardAnimations()->PlayBounceMinimalAnimationAsync(token), Log, token);
    if (powerUpType == PowerUpType::Candy || powerUpType == PowerUpType::Bomb || powerUpType == PowerUpType::Gacha) {
        Forget(card->CardAnimations()->PlayCellsShockWaveBomb(cell, card->CellsViews(), token), Log, token);
    }
}

}  // namespace Kavo::Bingo
