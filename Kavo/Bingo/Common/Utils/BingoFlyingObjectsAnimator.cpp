#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"

#include "Kavo/Core/Logging/AnnaloExtension.h"

namespace Kavo::Bingo {

using Round::PowerUpType;

static const ClassLogger Log("BingoFlyingObjectsAnimator");

static constexpr double PowerUpFlyItemAnimationDelay = 0.14;

void BingoFlyingObjectsAnimator::Dispose() {
    for (const auto& [tree, pool] : std::exchange(_itemFxPools, {})) {
        pool->Clear();
    }
}

static const char* PresetFor(PowerUpType type) {
    return type == PowerUpType::Bomb    ? PresetIds::PowerUpToCellBomb
           : type == PowerUpType::Gacha ? PresetIds::PowerUpToCellGacha
                                        : PresetIds::PowerUpToCell;
}

Task<> BingoFlyingObjectsAnimator::PlayFlyingObjectAnimationAsync(PowerUpType powerUpType,
                                                                  Handle<BingoCards::ICardCellView> cell,
                                                                  Handle<BingoCards::ICardView> card,
                                                                  CancellationToken token) {
    auto player = _powerUpA2BFxProvider->PowerUpA2bFxView();
    player->Initialize(_cameraProvider);
    auto settings = _powerUpA2BFxProvider->PowerUpFlyingObjectsByTypeSettings();
    const auto* object = settings->GetFlyingObjectDataByType(powerUpType);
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
    item.FlyingItem->Owner().SetActive(false);
    co_await player->PlayA2bItemSequence(std::move(item), std::move(token));
}

InstanceResource BingoFlyingObjectsAnimator::TakeFx(const Template<>& fx) {
    auto& pool = _itemFxPools[&fx.Tree()];
    if (!pool) {
        pool = std::make_shared<FxPool>(FxPool::Callbacks{
            .Create = [fx, parent = _containerProvider->A2BAnimation3D()] { return Instantiate(fx, parent.Get()); },
            .OnRelease = [](const Handle<SceneObject>& object) { object->SetActive(false); },
            .OnDestroy = [](const Handle<SceneObject>& object) { Destroy(object); }});
    }
    auto object = pool->Get();
    return {object, Subscription([self = Self(this), tree = &fx.Tree(), object] {
                // After the end of the animator nobody waits for it.
                auto back = self->_itemFxPools.find(tree);
                if (object && back != self->_itemFxPools.end()) {
                    back->second->Release(object);
                } else if (object) {
                    Destroy(object);
                }
            })};
}

void BingoFlyingObjectsAnimator::OnArrived(PowerUpType powerUpType, const Handle<BingoCards::ICardCellView>& cell,
                                           const Handle<BingoCards::ICardView>& card, const CancellationToken& token) {
    if (!card) {
        return;
    }
    Forget(card->CardAnimations()->PlayBounceMinimalAnimationAsync(token), this,
           &BingoFlyingObjectsAnimator::OnReactionFailed);
    if (powerUpType == PowerUpType::Candy || powerUpType == PowerUpType::Bomb || powerUpType == PowerUpType::Gacha) {
        Forget(card->CardAnimations()->PlayCellsShockWaveBomb(cell, card->CellsViews(), token), this,
               &BingoFlyingObjectsAnimator::OnReactionFailed);
    }
}

void BingoFlyingObjectsAnimator::OnReactionFailed(std::exception_ptr error) {
    AnnaloExtension::LogTaskError(Log, error);
}

}  // namespace Kavo::Bingo
