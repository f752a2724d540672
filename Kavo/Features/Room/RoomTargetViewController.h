/*
 * Declares the controller that joins four sources into one display: the room number, its config,
 * the balance and the pending amount. Events lead either to Refresh, which loads the room anew, or
 * to RefreshProgress, which uses what is loaded.
 */
#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomTargetCarryOverService.h"
#include "Kavo/Features/Room/Views/RoomTargetView.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Room {

// Shows the player's way through his room, without the points that he hasn't seen arrive yet.
class RoomTargetViewController final : public ViewController<IRoomTargetView>, public IInitializable {
public:
    RoomTargetViewController(Ref<IRoomProgressService> progress, Ref<IRoomConfigsService> configs,
                             Ref<RoomTargetCarryOverFeatureState> carryOver, Ref<SkuSystem::IBalanceService> balances,
                             Ref<SkuSystem::IPendingBalanceService> pending)
        : _progress(std::move(progress)),
          _configs(std::move(configs)),
          _carryOver(std::move(carryOver)),
          _balances(std::move(balances)),
          _pending(std::move(pending)) {}

    void Initialize() override;
    void Dispose() override;

private:
    void Refresh();
    // Shows the room's name and icon, too.
    Task<> RefreshAsync(CancellationToken token);
    // Does nothing while the room's config is loading or there is no view.
    void RefreshProgress();
    void OnPointsChanged(SkuId skuId);

    Ref<IRoomProgressService> _progress;
    Ref<IRoomConfigsService> _configs;
    // Only its change event is used here; the target itself is read from _configs.
    Ref<RoomTargetCarryOverFeatureState> _carryOver;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    // Belongs to the latest refresh. Refresh swaps in a new source and cancels the old one.
    CancellationSource _refreshing;
    // False from the start of a refresh until the room's config is there.
    bool _isRoomShown = false;
};

}  // namespace Kavo::Features::Room
