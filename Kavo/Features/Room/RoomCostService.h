/*
 * Declares the service that prices, checks, takes and returns the cost of a round, using the
 * room's modes, the balances and the storage's transactions.
 */
#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomCostService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::Room {

class RoomCostService final : public Object, public IRoomCostService {
public:
    RoomCostService(Ref<IRoomConfigsService> configs, Ref<IRoomProgressService> progress,
                    Ref<SkuSystem::IBalanceService> balances, Ref<IKeyValueStorage> storage)
        : _configs(std::move(configs)),
          _progress(std::move(progress)),
          _balances(std::move(balances)),
          _storage(std::move(storage)) {}

    RoomCostData GetCost(int modeIndex) const override;
    bool CanAfford(int modeIndex) override;
    bool TrySpend(int modeIndex) override;
    // Needs the cost as it was when the round was paid. Asking GetCost afterwards could give
    // another answer, since spending the last free round changes it.
    void GiveBack(const RoomCostData& cost) override;

private:
    Ref<IRoomConfigsService> _configs;
    Ref<IRoomProgressService> _progress;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<IKeyValueStorage> _storage;
};

}  // namespace Kavo::Features::Room
