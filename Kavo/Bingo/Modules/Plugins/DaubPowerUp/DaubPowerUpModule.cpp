#include "Kavo/Bingo/Modules/Plugins/DaubPowerUp/DaubPowerUpModule.h"

namespace Kavo::Bingo::DaubPowerUp {

static const ClassLogger Log("DaubPowerUpApplier");

using BingoCards::DaubSource;

Task<> DaubPowerUpApplier::ApplyAsync(CancellationToken token) {
    auto* targets = PowerUps::TargetsOf(*PowerUpData);
    if (!targets) {
        ErrorHandler::Report(Errors::Bingo::DaubPowerUp::NoTargetsWarning, "DaubPowerUpApplier: no targets found");
        return ReadyTask();
    }
    _resolver->Resolve(*targets, _cards, {.CanUseOtherCards = true});
    std::vector<Task<>> daubs;
    for (const auto& target : *targets) {
        if (auto place = PowerUps::FindTarget(_cards, *target); place && place.Card->IsActive()) {
            daubs.push_back(DaubAsync(target, token));
        }
    }
    return WhenAll(std::move(daubs));
}

Task<> DaubPowerUpApplier::DaubAsync(Ref<Round::TargetDataModel> target, CancellationToken token) {
    auto place = PowerUps::FindTarget(_cards, *target);
    // The power-up is used up by now, so it acts even if nothing can be shown.
    co_await TryAsync(_flights->PlayFlyingObjectAnimationAsync(PowerUpData->PowerUpType, place.Cell->View(),
                                                               place.Card->View(), token),
                      Log, token);
    if (!place.Card->IsActive()) {
        // The card was finished while the power-up flew there, so the daub goes to an open one.
        PowerUps::Targets late{target};
        _resolver->Resolve(late, _cards, {.CanUseOtherCards = true});
        place = PowerUps::FindTarget(_cards, *target);
    }
    // The player may have daubed the cell while the power-up flew there.
    if (place.Card->IsActive() && !place.Cell->DaubState().IsValidDaubed) {
        _audioPlayer->PlayInRoundDaubPowerUpDaubSound();
        co_await _strategies->GetTopPriority(*place.Cell, DaubSource::DaubPowerUp)
            ->ApplyAsync(place.Cell, place.Card, DaubSource::DaubPowerUp, token);
    }
}

void DaubPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    using enum Round::PowerUpType;
    PowerUps::ApplyPowerUpsBy<DaubPowerUpApplier, SingleDaub, DoubleDaub>(builder);
    PowerUps::DaubWith(builder, {DaubSource::DaubPowerUp, BingoCards::DaubStrategyPriority::DaubPowerUp});
}

}  // namespace Kavo::Bingo::DaubPowerUp
