/*
 * Places a power-up's modifier on the cells that the resolver picks. ApplyAsync resolves all
 * targets together, then starts a PlaceAsync for each and ends when they have ended. Since the
 * flight takes time, PlaceAsync checks the cell again on arrival and may switch to another before
 * it applies the modifier.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierPowerUpApplier.h"

namespace Kavo::Bingo::PowerUps {

using namespace BingoCards;

namespace {

struct Placed {
    Round::PowerUpType PowerUp;
    ModifierType Modifier;
    Error NoTargets;
};

const Placed& WhatPlaces(Round::PowerUpType type) {
    using enum Round::PowerUpType;
    // A power-up type that is applied here needs a row. Without one WhatPlaces throws, and if
    // there are targets, that happens only after the flight.
    static const std::array all{
        Placed{InstantBingo, ModifierType::InstantBingo, Errors::Bingo::InstantBingoPowerUp::NoTargetsWarning},
        Placed{Candy, ModifierType::Candy, Errors::Bingo::CandyPowerUp::NoTargetsWarning},
        Placed{Bomb, ModifierType::Bomb, Errors::Bingo::BombPowerUp::NoTargetsWarning},
        Placed{Gacha, ModifierType::Gacha, Errors::Bingo::GachaPowerUp::NoTargetsWarning},
    };
    auto found = std::ranges::find(all, type, &Placed::PowerUp);
    if (found == all.end()) {
        throw ArgumentError("type", "No modifier comes with the power-up " + Enums::Name(type) + ".");
    }
    return *found;
}

}  // namespace

Task<> ModifierPowerUpApplier::ApplyAsync(CancellationToken token) {
    auto* targets = TargetsOf(*PowerUpData);
    if (!targets) {
        ErrorHandler::Report(WhatPlaces(PowerUpData->PowerUpType).NoTargets,
                             Enums::Name(PowerUpData->PowerUpType) + "PowerUpApplier: no targets found");
        return ReadyTask();
    }
    _resolver->Resolve(*targets, _cards);
    std::vector<Task<>> placing;
    for (const auto& target : *targets) {
        placing.push_back(PlaceAsync(target, token));
    }
    return WhenAll(std::move(placing));
}

Task<> ModifierPowerUpApplier::PlaceAsync(Ref<Round::TargetDataModel> target, CancellationToken token) {
    auto place = FindTarget(_cards, *target);
    if (!place.Card->IsActive()) {
        co_return;
    }
    co_await Seen(FlyAsync(place, token), token);
    const auto type = WhatPlaces(PowerUpData->PowerUpType).Modifier;
    // Captures the place by reference, so the second call below tests the new cell.
    const auto isTooLate = [&] {
        return !place.Card->IsActive() || IsDaubed(*place.Cell) || place.Cell->IsModifierActive(type);
    };
    if (isTooLate()) {
        // The player or another power-up was quicker, so nobody would ever set the modifier off there. It gets another
        // cell.
        Targets late{target};
        // The list shares the target object, so the new choice is visible through it to the next
        // FindTarget. If cell 7 was daubed during the flight and the resolver now picks 12, the
        // modifier appears on 12 without a second flight. If 12 is unusable too, nothing is
        // placed.
        _resolver->Resolve(late, _cards);
        place = FindTarget(_cards, *target);
        if (isTooLate()) {
            co_return;
        }
    }
    // An ExplosionController later finds its targets by this id, so it has to travel with the
    // modifier.
    const int experienceId = type == ModifierType::InstantBingo ? -1 : target->ExperienceId;
    co_await _modifiers->ApplyAsync(place.Card,
                                    std::make_shared<CellModifierModel>(CellModifierModel{
                                        place.Cell->Index(), type, experienceId, CellModState::Active}),
                                    ModifierSettings::Default(), token);
    if (!token.IsCancelled()) {
        co_await place.Cell->View()->CellAnimations()->PlayItemLandingAnimation(token);
    }
}

}  // namespace Kavo::Bingo::PowerUps
