#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/ICardView.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpA2BFxProvider.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/UI/ContainerProvider.h"

namespace Kavo::Bingo {

class IBingoFlyingObjectsAnimator {
public:
    virtual ~IBingoFlyingObjectsAnimator() = default;
    // Flies an object that stands for the power-up to the cell. When it arrives the card bounces, and with some
    // power-ups a wave runs over its cells. Ends at once if nothing flies for the power-up.
    virtual Task<> PlayFlyingObjectAnimationAsync(Round::PowerUpType powerUpType,
                                                  Handle<BingoCards::ICardCellView> cell,
                                                  Handle<BingoCards::ICardView> card, CancellationToken token) = 0;
};

// Register it so that its scope disposes it: the effects it keeps lie in a container that outlives the round.
class BingoFlyingObjectsAnimator final : public Object, public IBingoFlyingObjectsAnimator {
public:
    BingoFlyingObjectsAnimator(Ref<ICameraProvider> cameraProvider, Ref<IA2BPresetProvider> presetProvider,
                               Ref<IContainerProvider> containerProvider,
                               Ref<PowerUps::IPowerUpA2BFxProvider> powerUpA2BFxProvider)
        : _cameraProvider(std::move(cameraProvider)),
          _presetProvider(std::move(presetProvider)),
          _containerProvider(std::move(containerProvider)),
          _powerUpA2BFxProvider(std::move(powerUpA2BFxProvider)) {}
    void Dispose() override;

    Task<> PlayFlyingObjectAnimationAsync(Round::PowerUpType powerUpType, Handle<BingoCards::ICardCellView> cell,
                                          Handle<BingoCards::ICardView> card, CancellationToken token) override;

private:
    using FxPool = ObjectPool<Handle<PowerUps::PoolableImpactFx>>;

    InstanceResource TakeFx(const Template<PowerUps::PoolableImpactFx>& fx);
    void OnArrived(Round::PowerUpType powerUpType, const Handle<BingoCards::ICardCellView>& cell,
                   const Handle<BingoCards::ICardView>& card, const CancellationToken& token);

    Ref<ICameraProvider> _cameraProvider;
    Ref<IA2BPresetProvider> _presetProvider;
    Ref<IContainerProvider> _containerProvider;
    Ref<PowerUps::IPowerUpA2BFxProvider> _powerUpA2BFxProvider;
    std::unordered_map<const TemplateTree*, FxPool> _itemFxPools;
};

}  // namespace Kavo::Bingo
