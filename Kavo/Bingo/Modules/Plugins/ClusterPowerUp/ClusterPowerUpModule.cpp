#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpModule.h"

namespace Kavo::Bingo::ClusterPowerUp {

using BingoCards::DaubSource;

static const ClassLogger Log("ClusterPowerUpApplier");

Task<> ClusterPowerUpApplier::ApplyAsync(CancellationToken token) {
    auto* targets = PowerUps::TargetsOf(*PowerUpData);
    if (!targets) {
        return ReadyTask();
    }
    _resolver->Resolve(*targets, _cards, {});
    if (targets->empty()) {
        return ReadyTask();
    }
    std::vector<PowerUps::TargetPlace> places;
    std::vector<Handle<RectTransform>> cells;
    for (const auto& target : *targets) {
        places.push_back(PowerUps::FindTarget(_cards, *target));
        cells.push_back(places.back().Cell->View()->CellTransform());
    }
    auto card = places.front().Card->View()->Layout()->CardTransform();
    return _roundEnd->AddTask(_animator->PlayApplyAsync(
        card, std::move(cells), [self = Self(this), places, token] { self->Daub(places, token); }, token));
}

// Their own shows go on beside the cloud's.
void ClusterPowerUpApplier::Daub(const std::vector<PowerUps::TargetPlace>& targets, const CancellationToken& token) {
    for (const auto& [card, cell] : targets) {
        if (card->IsActive() && !cell->DaubState().IsValidDaubed) {
            RunReporting([&] {
                Forget(_strategies->GetTopPriority(*cell, DaubSource::ClusterPowerUp)
                           ->ApplyAsync(cell, card, DaubSource::ClusterPowerUp, token),
                       Log, token);
            });
        }
    }
}

void ClusterPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ApplyView});
    builder.Register<ClusterPowerUpApplyAnimator>(Lifetime::Scoped);
    PowerUps::ApplyPowerUpsBy<ClusterPowerUpApplier, Round::PowerUpType::Cluster>(builder);
    PowerUps::DaubWith(builder, {DaubSource::ClusterPowerUp, BingoCards::DaubStrategyPriority::ClusterPowerUp});
}

}  // namespace Kavo::Bingo::ClusterPowerUp
