/*
 * Plays an explosion and daubs the cells that it reaches. PlayEffectAsync shares one Blast between
 * the subclass's show and the daubing: the targets are resolved once, and Hit takes each from the
 * open targets and adds its daub to the running ones. What the show leaves open is hit after it,
 * and the effect ends when the daubs have ended.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/ExplosionController.h"

#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::PowerUps {

static const ClassLogger Log("ExplosionController");

Task<> ExplosionController::PlayEffectAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                                            CancellationToken token) {
    _audioPlayer->PlayBombPowerUpSound();
    const auto blast = std::make_shared<Blast>(Blast{std::move(card), std::move(cell), token});
    co_await Seen(ShowAsync(blast), token);
    // FindTargets returns a copy, so Hit can erase from the blast's own list during the loop. If
    // the show has hit two of five targets, three are left here. Card and cell are checked right
    // before each hit, because an earlier one may have changed them.
    for (const auto& target : FindTargets(*blast)) {
        if (target.Card->IsActive() && !target.Cell->DaubState().IsValidDaubed) {
            Hit(*blast, target);
        }
    }
    co_await WhenAll(std::move(blast->Daubs));
}

Task<InstanceResource> ExplosionController::LoadExplosionAsync(std::string key, Ref<Blast> blast) {
    auto explosion = co_await Assets().InstantiateResourceAsync(std::move(key), nullptr, blast->Token);
    blast->Token.ThrowIfCancelled();
    auto& place = explosion->OwnTransform();
    place.SetPosition(InFrontOf(*blast->Cell));
    // LossyScale includes the scales of the card's parents, so the explosion also follows a card
    // that its layout has shrunk.
    place.SetLocalScale(blast->Card->View()->Layout()->CardTransform()->LossyScale() *
                        SpaceUtils::OrthographicToUiScale(*_cameras));
    co_return explosion;
}

Vector3 ExplosionController::InFrontOf(const BingoCards::ICardCell& cell) const {
    constexpr float Depth = 2;
    return SpaceUtils::OrthographicToUiShadowSpace(*_cameras, cell.View()->CellTransform()->Position(), Depth);
}

std::vector<TargetPlace> ExplosionController::FindTargets(Blast& blast) {
    // An empty list counts as chosen. After a failed look-up, or once all targets are hit, later
    // calls neither resolve nor shake the card again.
    if (!blast.Targets) {
        blast.Targets = TargetsOf(*blast.Card, *blast.Cell);
    }
    return *blast.Targets;
}

void ExplosionController::Hit(Blast& blast, const TargetPlace& target) {
    // FindTargets must have run before, as the list is dereferenced unchecked. The target must
    // come from a copy like the one it returns: a reference into this list would be invalid after
    // the erasure, when the daub still needs it.
    std::erase_if(*blast.Targets, [&](const auto& each) { return each.Cell == target.Cell; });
    // If a daub fails at once, the other targets are hit all the same.
    RunReporting([&] { blast.Daubs.push_back(DaubAsync(target, blast.Token)); });
}

std::vector<TargetPlace> ExplosionController::TargetsOf(const BingoCards::IBingoCard& card,
                                                        const BingoCards::ICardCell& cell) {
    Forget(card.View()->CardAnimations()->ShakeCardAsync(LifetimeToken()), Log, LifetimeToken());
    const auto& modifiers = cell.Modifiers();
    auto modifier = std::ranges::find(modifiers, Kind().Modifier, [](const auto& each) { return each->Type; });
    const int experienceId = modifier == modifiers.end() ? -1 : (*modifier)->ExperienceId;
    auto* targets = FindTargetsOfExperience(_roundData->RoundData(), experienceId);
    if (!targets) {
        ErrorHandler::Report(Kind().ExperienceNotFound,
                             Text::Format("{0}PowerUpRoundController: no experience found for experienceId {1}",
                                          Enums::Name(Kind().Modifier), experienceId));
        return {};
    }
    // The cells are looked up after this call, so that the places reflect what the resolver has
    // chosen.
    _resolver->Resolve(*targets, Cards(), Kind().Options);
    std::vector<TargetPlace> places;
    for (const auto& target : *targets) {
        places.push_back(FindTarget(Cards(), *target));
    }
    return places;
}

// This is no coroutine: the check and the choice of the strategy run inside Hit, and what they
// throw goes to its RunReporting.
Task<> ExplosionController::DaubAsync(const TargetPlace& target, CancellationToken token) {
    if (target.Cell->DaubState().IsValidDaubed) {
        ErrorHandler::Report(Kind().CellAlreadyDaubed, Text::Format("Cell is already daubed. CardId: {0}, index: {1}",
                                                                    target.Cell->CardId(), target.Cell->Index()));
        return ReadyTask();
    }
    return _strategies->GetTopPriority(*target.Cell, Kind().Source)
        ->ApplyAsync(target.Cell, target.Card, Kind().Source, std::move(token));
}

}  // namespace Kavo::Bingo::PowerUps
