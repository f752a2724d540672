#include "Kavo/Bingo/Modules/Plugins/BombPowerUp/BombPowerUpModule.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierPowerUpApplier.h"

namespace Kavo::Bingo::BombPowerUp {

using BingoCards::DaubSource;

COMPONENT(BombExplosionView);

static const ClassLogger Log("BombPowerUpRoundController");

static constexpr auto ViewPath = "BingoRoom/Prefabs/RoomPlugins/BombPowerUp/BombExplosionView";

Task<> BombExplosionView::PlayAsync(CancellationToken token) {
    Owner().SetActive(true);
    return Get<ClipPlayer>()->PlayAsync(std::move(token));
}

const PowerUps::Explosion& BombPowerUpRoundController::Kind() const {
    static const PowerUps::Explosion kind{.Modifier = BingoCards::ModifierType::Bomb,
                                          .Source = DaubSource::BombPowerUp,
                                          .Options = {.CanRematch = false},
                                          .ExperienceNotFound = Errors::Bingo::BombPowerUp::ExperienceNotFoundWarning,
                                          .CellAlreadyDaubed = Errors::Bingo::BombPowerUp::CellAlreadyDaubedWarning};
    return kind;
}

Task<> BombPowerUpRoundController::PlayEffectAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                                                   CancellationToken token) {
    Sounds().PlayBombPowerUpSound();
    auto bomb = co_await LoadExplosionAsync(ViewPath, card, cell, token);
    auto view = bomb->Get<BombExplosionView>();
    std::vector<Task<>> daubs;
    auto hit = view->CardHit.Subscribe([&] {
        for (const auto& target : FindTargets(*card, *cell)) {
            daubs.push_back(DaubAsync(target, token));
        }
        Forget(card->View()->CardAnimations()->PlayCellsShockWaveBomb(cell->View(), card->View()->CellsViews(), token),
               Log, token);
    });
    co_await view->PlayAsync(token);
    token.ThrowIfCancelled();
    bomb = {};
    co_await WhenAll(std::move(daubs));
}

void BombPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ViewPath});
    Room::StartWithModule<PowerUps::ModifierModuleController<BombPowerUpRoundController>,
                          Room::ModuleInfo<BombPowerUpModule>>(builder);
    PowerUps::ApplyPowerUpsBy<PowerUps::ModifierPowerUpApplier, Round::PowerUpType::Bomb>(builder);
    PowerUps::DaubWith(builder, {DaubSource::BombPowerUp, BingoCards::DaubStrategyPriority::BombPowerUp, false});
}

}  // namespace Kavo::Bingo::BombPowerUp
