/*
 * Plays a candy that bursts and sends one sweet to each target, which is hit when its sweet lands.
 * The controller picks the targets first and hands each to the view as a place and a callback. The
 * view keeps these shots until its clip reports the burst, then starts the flights, and its play
 * ends after both the clip and the flights.
 */
#include "Kavo/Bingo/Modules/Plugins/CandyPowerUp/CandyPowerUpModule.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierPowerUpApplier.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Bingo::CandyPowerUp {

using BingoCards::DaubSource;

COMPONENT(CandyExplosionView);

static const ClassLogger Log("CandyPowerUpRoundController");

static constexpr auto ViewPath = "BingoRoom/Prefabs/RoomPlugins/CandyPowerUp/CandyExplosionView";

Task<> CandyExplosionView::PlayAsync(std::vector<Shot> shots, CancellationToken token) {
    // Shots and token are stored before the object becomes active, because the clip's event brings
    // no arguments and reads them from here.
    _shots = std::move(shots);
    _token = token;
    Owner().SetActive(true);
    _way->OwnTransform().SetLocalEuler({0, 0, static_cast<float>(_random.Next(360))});
    _way->Initialize();
    co_await Get<ClipPlayer>()->PlayAsync(token);
    // After a cancel, neither the trail is detached nor the flights waited for.
    token.ThrowIfCancelled();
    _trail->DetachAndRelease(true);
    // The flights are added while the clip runs, so they can be gathered only after it.
    co_await WhenAll(std::move(_flights));
}

void CandyExplosionView::AnimationEventOnHit() {
    _burst->Play();
    // Taking the shots out of the field means that a second hit event would launch none of them
    // again.
    for (auto& shot : std::exchange(_shots, {})) {
        _flights.push_back(FlyAsync(std::move(shot), _token));
    }
}

// The sweet is a child of this object, so it is destroyed with it when the player leaves the room.
Task<> CandyExplosionView::FlyAsync(Shot shot, CancellationToken token) const {
    auto start = OwnTransform().Position();
    // The middle point lies halfway in X and Y, but nearer the viewer by the bend: from (0, 0, 0)
    // to (6, 2, 0) with a bend of 4 it is (3, 1, -4).
    const BezierThreePoints path(start, {(start.X + shot.Target.X) / 2, (start.Y + shot.Target.Y) / 2, start.Z - _bend},
                                 shot.Target);
    auto sweet = Instantiate(_sweet, &Owner());
    auto fly = [this, sweet, path](float progress) {
        auto way = path.DirectionAt(progress);
        sweet->SetPosition(path.Evaluate(progress));
        // Depth is left out, so the sweet turns only in the plane of the screen; a direction of
        // (1, 1) is an eighth of a turn.
        sweet->SetRotation(Quaternion::AngleAxis(std::atan2(way.Y, way.X) / Radians, {0, 0, 1}));
        sweet->OwnTransform().SetLocalScale(_scale.At(progress));
    };
    // Puts the sweet at the start of its path right away, before the tween's first step.
    fly(0);
    auto flight = Tween::Value(0, 1, _flightSeconds, fly);
    // The link ends the tween with the sweet, so the function never moves one that is gone.
    flight.Eased(Ease::InSine).LinkTo(sweet);
    co_await flight.Done(token);
    // The sweet may have been destroyed during the wait; then its target isn't reported as hit.
    if (sweet) {
        sweet->Release(false);
        Destroy(&sweet->Owner());
        shot.OnLanded();
    }
}

const PowerUps::Explosion& CandyPowerUpRoundController::Kind() const {
    // Built on the first call and kept, as callers get a reference.
    static const PowerUps::Explosion kind{.Modifier = BingoCards::ModifierType::Candy,
                                          .Source = DaubSource::CandyPowerUp,
                                          .Options = {.CanUseOtherCards = true},
                                          .ExperienceNotFound = Errors::Bingo::CandyPowerUp::ExperienceNotFoundWarning,
                                          .CellAlreadyDaubed = Errors::Bingo::CandyPowerUp::CellAlreadyDaubedWarning};
    return kind;
}

Task<> CandyPowerUpRoundController::ShowAsync(Ref<PowerUps::Blast> blast) {
    const auto token = blast->Token;
    const auto candy = co_await LoadExplosionAsync(ViewPath, blast);
    std::vector<CandyExplosionView::Shot> shots;
    // Chosen before the clip, unlike the bomb's, because each sweet needs to know where it flies.
    for (const auto& target : FindTargets(*blast)) {
        // A target on a card that isn't active gets no sweet, and so no hit.
        if (target.Card->IsActive()) {
            // Blast and target are copied, since the callback runs long after this loop. The
            // controller itself is only pointed to; the wait for the view below covers the
            // landings.
            shots.push_back({InFrontOf(*target.Cell), [this, blast, target] { Hit(*blast, target); }});
        }
    }
    const auto card = blast->Card->View();
    // Starts together with the candy and isn't waited for, so the clip needn't stand back until
    // the wave is over.
    Forget(
        card->CardAnimations()->PlayCellsShockWaveBusterLandOnCellAsync(blast->Cell->View(), card->CellsViews(), token),
        Log, token);
    co_await candy->Get<CandyExplosionView>()->PlayAsync(std::move(shots), token);
}

void CandyPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ViewPath});
    Room::StartWithModule<PowerUps::ModifierModuleController<CandyPowerUpRoundController>,
                          Room::ModuleInfo<CandyPowerUpModule>>(builder);
    PowerUps::ApplyPowerUpsBy<PowerUps::ModifierPowerUpApplier, Round::PowerUpType::Candy>(builder);
    // Hits carry the source given in Kind(), so the two must be changed together.
    PowerUps::DaubWith(builder, {DaubSource::CandyPowerUp, BingoCards::DaubStrategyPriority::CandyPowerUp});
}

}  // namespace Kavo::Bingo::CandyPowerUp
