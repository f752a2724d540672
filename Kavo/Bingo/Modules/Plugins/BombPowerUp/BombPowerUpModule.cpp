/*
 * Plays a bomb's clip on a cell and hits the blast's targets at the moment the clip reports the
 * burst. The controller loads the view, subscribes to its event and waits for the clip, while the
 * hits and the card's shock wave happen inside the handler. The module preloads the view and
 * registers the power-up with its way of daubing.
 */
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
    // Static, because a reference to it is returned.
    static const PowerUps::Explosion kind{.Modifier = BingoCards::ModifierType::Bomb,
                                          .Source = DaubSource::BombPowerUp,
                                          .Options = {.CanRematch = false},
                                          .ExperienceNotFound = Errors::Bingo::BombPowerUp::ExperienceNotFoundWarning,
                                          .CellAlreadyDaubed = Errors::Bingo::BombPowerUp::CellAlreadyDaubedWarning};
    return kind;
}

Task<> BombPowerUpRoundController::ShowAsync(Ref<PowerUps::Blast> blast) {
    const auto bomb = co_await LoadExplosionAsync(ViewPath, blast);
    const auto view = bomb->Get<BombExplosionView>();
    // Subscribed before the clip starts, so the burst can't be missed. The handler refers to
    // locals of this coroutine, which is sound because the subscription is one of them and ends
    // first.
    const auto hit = view->CardHit.Subscribe([&] {
        // The targets are looked up at the burst, not when the view loads, so cells daubed in
        // between are taken into account.
        for (const auto& target : FindTargets(*blast)) {
            Hit(*blast, target);
        }
        const auto card = blast->Card->View();
        // Not waited for: the wave runs beside the rest of the clip, and the blast's token ends
        // it.
        Forget(card->CardAnimations()->PlayCellsShockWaveBomb(blast->Cell->View(), card->CellsViews(), blast->Token),
               Log, blast->Token);
    });
    co_await view->PlayAsync(blast->Token);
}

void BombPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ViewPath});
    Room::StartWithModule<PowerUps::ModifierModuleController<BombPowerUpRoundController>,
                          Room::ModuleInfo<BombPowerUpModule>>(builder);
    PowerUps::ApplyPowerUpsBy<PowerUps::ModifierPowerUpApplier, Round::PowerUpType::Bomb>(builder);
    // The source has to be the one in Kind(), under which the hits are made.
    PowerUps::DaubWith(builder, {DaubSource::BombPowerUp, BingoCards::DaubStrategyPriority::BombPowerUp, false});
}

}  // namespace Kavo::Bingo::BombPowerUp
