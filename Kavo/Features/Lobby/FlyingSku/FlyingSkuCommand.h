/*
 * Declares the two levels of a reward flight: one command for a single item, and one that plays a
 * whole batch through it. The batch command knows the single flight only by its interface, so the
 * two can be replaced separately. Both share the pending balance service: the single flight
 * confirms amounts of one SKU, the batch confirms whole reward ids when it ends.
 */
#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Features::Lobby {

// Flies one item of a reward to the view that counts it. The count rises with each icon that lands; what doesn't fly,
// or doesn't land, is counted at the end.
class FlyingSkuCommand final : public Object, public SkuSystem::IFlyingSkuCommand {
public:
    FlyingSkuCommand(Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> targets, Ref<IA2BFlyingPrefabProvider> prefabs,
                     Ref<IA2BAnimationFactory> animations, Ref<IVibrationSystem> vibration, Ref<IAssetLoader> assets,
                     Ref<SkuSystem::IPendingBalanceService> pending)
        : _targets(std::move(targets)),
          _prefabs(std::move(prefabs)),
          _animations(std::move(animations)),
          _vibration(std::move(vibration)),
          _assets(std::move(assets)),
          _pending(std::move(pending)) {}

    Task<> ExecuteAsync(SkuSystem::FlyingSkuAnimation animation, CancellationToken token) override;

private:
    Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> _targets;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<IA2BAnimationFactory> _animations;
    Ref<IVibrationSystem> _vibration;
    Ref<IAssetLoader> _assets;
    // Told of each share as it lands, and of the remainder when the flight is over.
    Ref<SkuSystem::IPendingBalanceService> _pending;
};

// Its final confirmation by reward id also covers animations that never started, for example after
// a cancellation.
class FlyingSkuBatchCommand final : public Object, public IFlyingSkuBatchCommand {
public:
    FlyingSkuBatchCommand(Ref<SkuSystem::IFlyingSkuCommand> flight, Ref<SkuSystem::IPendingBalanceService> pending)
        : _flight(std::move(flight)), _pending(std::move(pending)) {}

    Task<> ExecuteAsync(FlyingSkuAnimationBatch animationBatch, CancellationToken token) override;

private:
    // Takes its own copy of the batch, since it reorders the animations and shifts their starting
    // points.
    Task<> FlyAsync(FlyingSkuAnimationBatch batch, CancellationToken token);

    Ref<SkuSystem::IFlyingSkuCommand> _flight;
    Ref<SkuSystem::IPendingBalanceService> _pending;
};

}  // namespace Kavo::Features::Lobby
