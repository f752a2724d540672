/*
 * Declares the applier that daubs cells with a lightning show, and the module that registers it
 * for cluster power-ups. Control goes from ApplyAsync, which chooses the targets, to PlayAsync,
 * which runs the animator, and from its callback to Daub. The daubs themselves are left to the
 * strategy with the top priority for each cell.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpApplyAnimator.h"

namespace Kavo::Bingo::ClusterPowerUp {

// Daubs several cells of a card at once, by lightning.
class ClusterPowerUpApplier final : public PowerUps::PowerUpApplierBase {
public:
    ClusterPowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList cards,
                          Ref<BingoCards::IDaubStrategiesProvider> strategies,
                          Ref<ClusterPowerUpApplyAnimator> animator,
                          Ref<PowerUps::IPowerUpDaubTargetsResolver> resolver)
        : PowerUpApplierBase(std::move(powerUp)),
          _cards(std::move(cards)),
          _strategies(std::move(strategies)),
          _animator(std::move(animator)),
          _resolver(std::move(resolver)) {}
    // Is done at once if there is nothing to hit, otherwise when the show has ended.
    Task<> ApplyAsync(CancellationToken token) override;

private:
    // The cells are what the bolts aim at, the targets what gets daubed; both describe the same
    // places in the same order.
    Task<> PlayAsync(Handle<RectTransform> card, std::vector<Handle<RectTransform>> cells,
                     std::vector<PowerUps::TargetPlace> targets, CancellationToken token);
    // Starts the daubs without waiting for them and skips targets that no longer need one.
    void Daub(const std::vector<PowerUps::TargetPlace>& targets, const CancellationToken& token);

    BingoCards::BingoCardList _cards;
    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<ClusterPowerUpApplyAnimator> _animator;
    Ref<PowerUps::IPowerUpDaubTargetsResolver> _resolver;
};

class ClusterPowerUpModule final : public Room::ModuleBase<ClusterPowerUpModule> {
public:
    // Used for preloading as well as by the animator, so both always mean the same asset.
    static constexpr auto ApplyView = "BingoRoom/Prefabs/RoomPlugins/ClusterPowerUp/ClusterPowerUpApplyView";
    static constexpr auto Id = "clusterPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Active whatever the room's data say.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::ClusterPowerUp
