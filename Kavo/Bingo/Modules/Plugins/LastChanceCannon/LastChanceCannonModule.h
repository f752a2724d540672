/*
 * Declares the cannon as a last chance activity: its resources, the controller that runs a use,
 * and the module that registers both. The controller passes its Kind and the resources to the base
 * class and adds only what is special to the cannon, namely the targets and the shots. PrepareUse
 * fills the state that UseAsync then reads.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivityController.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CannonShotView.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonTargetCalculator.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Bingo::LastChanceCannon {

// Knows the price of the cannon's shots, the free ones, and how many were used in this round.
class ILastChanceCannonService : public virtual RoundLastChance::ILastChanceResources {};
// Adds nothing to the shared resources but a type of its own, by which the container and the
// cheats tab can ask for the cannon's resources in particular.
class LastChanceCannonService final : public RoundLastChance::LastChanceResources, public ILastChanceCannonService {
public:
    using LastChanceResources::LastChanceResources;
};

// Each use shoots at one cell of every card that can still win. The server says what the shot may bring.
class LastChanceCannonController final : public RoundLastChance::LastChanceActivityController {
public:
    static const RoundLastChance::LastChanceActivityKind Kind;

    LastChanceCannonController(Ref<RoundLastChance::LastChanceActivityServices> services,
                               Ref<ILastChanceCannonService> resources,
                               Ref<RoundLastChance::ILastChanceConfigurationProvider> configuration,
                               Ref<LastChanceCannonTargetCalculator> targetCalculator,
                               Ref<BingoCards::IDaubStrategiesProvider> strategies, Ref<ICameraProvider> cameras)
        : LastChanceActivityController(Kind, std::move(services), std::move(resources)),
          _configuration(std::move(configuration)),
          _targetCalculator(std::move(targetCalculator)),
          _strategies(std::move(strategies)),
          _cameras(std::move(cameras)) {}

private:
    bool PrepareUse() override;
    Task<> UseAsync(CancellationToken token) override;
    Task<> ShootAtAsync(Handle<CannonShotView> view, std::size_t place, CardCellData target, CancellationToken token);
    // Only shows the flight and is const, so the state of the use is changed in the other methods.
    Task<> FlyAsync(Handle<CannonShotView> view, std::size_t place, Ref<ICardCell> cell, CancellationToken token) const;

    Ref<RoundLastChance::ILastChanceConfigurationProvider> _configuration;
    Ref<LastChanceCannonTargetCalculator> _targetCalculator;
    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<ICameraProvider> _cameras;
    // Written by PrepareUse and read by UseAsync, with at most one target for a card.
    std::vector<CardCellData> _targets;
    // Shared by all shots of one use, so that they announce only one hit.
    bool _hasHit = false;
};

class LastChanceCannonModule final
    : public Room::ModuleBase<LastChanceCannonModule, RoundLastChance::LastChanceActivityInfo<LastChanceCannonModule>> {
public:
    static constexpr auto Id = "lastChanceCannon";
    // Returns a reference into the given modules, so the result must not outlive them.
    static const auto& SettingsIn(const Room::RoomModulesDataModel& modules) { return modules.Cannon; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::LastChanceCannon
