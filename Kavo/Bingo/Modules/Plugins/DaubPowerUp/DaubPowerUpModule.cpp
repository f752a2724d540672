#include "Kavo/Bingo/Modules/Plugins/DaubPowerUp/DaubPowerUpModule.h"

namespace Kavo::Bingo::DaubPowerUp {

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
    co_await PowerUps::Seen(_flights->PlayFlyingObjectAnimationAsync(PowerUpData->PowerUpType, place.Cell->View(),
                                                                     place.Card->View(), token),
                            token);
    if (!place.Card->IsActive()) {
        // Finished meanwhile, it would take the daub for nothing.
        PowerUps::Targets late{target};
        _resolver->Resolve(late, _cards, {.CanUseOtherCards = true});
        place = PowerUps::FindTarget(_cards, *target);
    }
    // The player may have been quicker.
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
