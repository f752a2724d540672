#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivityController.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/ArcherView.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Bingo::LastChanceWildDaubs {

// Knows the price of wild daubs, the free ones, and how many were used in this round.
class ILastChanceWildDaubsService : public virtual RoundLastChance::ILastChanceResources {};
class LastChanceWildDaubsService final : public RoundLastChance::LastChanceResources,
                                         public ILastChanceWildDaubsService {
public:
    using LastChanceResources::LastChanceResources;
};

// With each use the player daubs any cell of a card that can still win, called or not. He pays only when he has chosen
// a cell, but once begun, the choice can't be called off.
class LastChanceWildDaubsController final : public RoundLastChance::LastChanceActivityController {
public:
    static const RoundLastChance::LastChanceActivityKind Kind;

    LastChanceWildDaubsController(Ref<RoundLastChance::LastChanceActivityServices> services,
                                  Ref<ILastChanceWildDaubsService> resources,
                                  Ref<BingoCards::IDaubStrategiesProvider> strategies, Ref<ICameraProvider> cameras)
        : LastChanceActivityController(Kind, std::move(services), std::move(resources)),
          _strategies(std::move(strategies)),
          _cameras(std::move(cameras)) {}

private:
    Task<> UseAsync(CancellationToken token) override;
    Task<Ref<BingoCards::ICardCell>> ChooseCellAsync(CancellationToken token) const;
    Task<> DaubAsync(Handle<ArcherView> archer, Ref<BingoCards::ICardCell> cell, CancellationToken token) const;
    Task<> ShootAsync(Handle<ArcherView> archer, Ref<BingoCards::ICardCell> cell, CancellationToken token) const;

    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<ICameraProvider> _cameras;
};

class LastChanceWildDaubsModule final
    : public Room::ModuleBase<LastChanceWildDaubsModule,
                              RoundLastChance::LastChanceActivityInfo<LastChanceWildDaubsModule>> {
public:
    static constexpr auto Id = "lastChanceWildDaubs";
    static const auto& SettingsIn(const Room::RoomModulesDataModel& modules) { return modules.WildDaub; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::LastChanceWildDaubs
