/*
 * Picks the cells that a cluster power-up hits, plays the cloud's show for them and daubs them.
 * ApplyAsync resolves the targets and finds their places at once, before anything is awaited, and
 * PlayAsync then runs the show. The daub is handed to the show as a callback and called once more
 * afterwards, with a shared flag that lets only the first call through.
 */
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
    std::vector<PowerUps::TargetPlace> places;
    std::vector<Handle<RectTransform>> cells;
    for (const auto& target : *targets) {
        // Targets on inactive cards are dropped. Cells and places grow together, so equal indexes
        // mean the same target.
        if (auto place = PowerUps::FindTarget(_cards, *target); place.Card->IsActive()) {
            cells.push_back(place.Cell->View()->CellTransform());
            places.push_back(std::move(place));
        }
    }
    // Without a target on an active card there is no show, and front() below would have no
    // element.
    if (places.empty()) {
        return ReadyTask();
    }
    auto card = places.front().Card->View()->Layout()->CardTransform();
    return PlayAsync(std::move(card), std::move(cells), std::move(places), std::move(token));
}

Task<> ClusterPowerUpApplier::PlayAsync(Handle<RectTransform> card, std::vector<Handle<RectTransform>> cells,
                                        std::vector<PowerUps::TargetPlace> targets, CancellationToken token) {
    // The animator gets a copy of this lambda, so the flag is shared by pointer; a plain bool
    // would be separate in each copy and the cells would be daubed twice.
    auto daub = [self = Self(this), targets = std::move(targets), token, isDone = std::make_shared<bool>()] {
        if (!std::exchange(*isDone, true)) {
            self->Daub(targets, token);
        }
    };
    co_await PowerUps::Seen(_animator->PlayApplyAsync(std::move(card), std::move(cells), daub, token), token);
    // Does nothing if the show has already daubed; otherwise the cells get their daub now.
    daub();
}

// Their own shows go on beside the cloud's.
void ClusterPowerUpApplier::Daub(const std::vector<PowerUps::TargetPlace>& targets, const CancellationToken& token) {
    for (const auto& [card, cell] : targets) {
        // Checked again, because the player may have daubed the cell or the card may have finished
        // while the cloud was flying.
        if (card->IsActive() && !cell->DaubState().IsValidDaubed) {
            // Wrapped for each cell, so that a failure at one doesn't keep the rest from being
            // daubed.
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
