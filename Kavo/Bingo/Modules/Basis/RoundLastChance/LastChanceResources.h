#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

// What the uses of the last chance's activities cost.
namespace Kavo::Bingo::RoundLastChance {

// Prices in coins, by mode id.
using ModePrices = OrderedMap<int, int>;
// If a mode is listed twice, the first price counts.
ModePrices ToModePrices(const std::optional<std::vector<Features::RoomProgression::ModeCostDataModel>>& costs);

// The prices are known once the room's settings have been collected.
class IModePrices {
public:
    virtual ~IModePrices() = default;
    virtual const ModePrices& Prices() const = 0;
};

// Describes the module of an activity, which is active in rooms with settings for it, and priced by them.
template <class TModule>
class LastChanceActivityInfo final : public Object,
                                     public Room::IModuleInfoProvider,
                                     public Room::IModuleCollector,
                                     public IModePrices {
public:
    const ModePrices& Prices() const override { return _prices; }
    bool IsActive() const override { return _isActive; }
    std::string Id() const override { return TModule::Id; }
    Room::ModuleType Type() const override { return Room::ModuleType::PlugIn; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        const auto& settings = TModule::SettingsIn(modules);
        _isActive = settings.has_value();
        _prices = settings ? ToModePrices(settings->Cost) : ModePrices();
        return {Id(), Type(), _isActive};
    }

private:
    ModePrices _prices;
    bool _isActive = false;
};

// The uses of one activity in this round. As long as there are free ones, these are used; then each costs coins.
class ILastChanceResources {
public:
    virtual ~ILastChanceResources() = default;
    // The free uses that the player owned before or has won in this round.
    virtual IReadonlyReactiveProperty<int>& FreeUses() = 0;
    // Empty when the room has no price for the round's mode: then there are only free uses.
    virtual std::optional<SkuItemDataModel> Price() const = 0;
    virtual int UsedCount() const = 0;
    virtual bool WasLastUseFree() const = 0;
    // Returns whether the player can pay for a use. If the coins don't suffice, the balance service hears of it.
    virtual bool EnsureCanUse() = 0;
    virtual bool TryPay() = 0;
};

// Free uses that were won in this round are used first. What is left of them reaches the balance with the round's
// rewards.
class LastChanceResources : public Object,
                            public virtual ILastChanceResources,
                            public Round::IUnusedFreeBoosterRewardProvider {
public:
    LastChanceResources(Core::SkuId freeUse, Ref<IModePrices> prices, Ref<Room::IBingoRoomEventBus> roomEventBus,
                        Ref<Features::SkuSystem::IBalanceService> balances,
                        Ref<Features::RoundModes::IRoundModesService> modes, Ref<IKeyValueStorage> storage,
                        Ref<Features::Room::IRoomProgressService> progress)
        : _freeUse(freeUse),
          _prices(std::move(prices)),
          _roomEventBus(std::move(roomEventBus)),
          _balances(std::move(balances)),
          _modes(std::move(modes)),
          _storage(std::move(storage)),
          _progress(std::move(progress)) {}
    void Created() override;
    void Dispose() override;

    IReadonlyReactiveProperty<int>& FreeUses() override { return _freeUses; }
    std::optional<SkuItemDataModel> Price() const override;
    int UsedCount() const override { return _usedCount; }
    bool WasLastUseFree() const override { return _wasLastUseFree; }
    bool EnsureCanUse() override;
    bool TryPay() override;

    Core::SkuId SkuId() const override { return _freeUse; }
    std::optional<SkuItemDataModel> GetUnusedReward() const override;

private:
    void OnRewardGranted(const Room::InRoundRewardGrantedEvent& event);
    void OnBalanceChanged(Core::SkuId skuId, int previous, int current);
    void SetWon(int count);
    bool TrySpend(Core::SkuId skuId, int amount);

    const Core::SkuId _freeUse;
    Ref<IModePrices> _prices;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Features::SkuSystem::IBalanceService> _balances;
    Ref<Features::RoundModes::IRoundModesService> _modes;
    Ref<IKeyValueStorage> _storage;
    Ref<Features::Room::IRoomProgressService> _progress;
    ReactiveProperty<int> _freeUses;
    int _won = 0;  // won in this round, and not used yet
    int _usedCount = 0;
    bool _wasLastUseFree = false;
    Subscription _rewardGranted;
    Subscription _balanceChanged;
};

}  // namespace Kavo::Bingo::RoundLastChance
