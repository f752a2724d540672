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
            daubs.push_back(DaubAsync(place, token));
        }
    }
    return WhenAll(std::move(daubs));
}

Task<> DaubPowerUpApplier::DaubAsync(PowerUps::TargetPlace target, CancellationToken token) {
    auto strategy = _strategies->GetTopPriority(*target.Cell, DaubSource::DaubPowerUp);
    // The power-up is used up by now, so it acts even if nothing can be shown.
    co_await TryAsync(_flights->PlayFlyingObjectAnimationAsync(PowerUpData->PowerUpType, target.Cell->View(),
                                                               target.Card->View(), token),
                      Log, token);
    // The player may have been quicker.
    if (!target.Cell->DaubState().IsValidDaubed) {
        _audioPlayer->PlayInRoundDaubPowerUpDaubSound();
        co_await strategy->ApplyAsync(target.Cell, target.Card, DaubSource::DaubPowerUp, token);
    }
}

void DaubPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    using enum Round::PowerUpType;
    PowerUps::ApplyPowerUpsBy<DaubPowerUpApplier, SingleDaub, DoubleDaub>(builder);
    PowerUps::DaubWith(builder, {DaubSource::DaubPowerUp, BingoCards::DaubStrategyPriority::DaubPowerUp});
}

}  // namespace Kavo::Bingo::DaubPowerUp
