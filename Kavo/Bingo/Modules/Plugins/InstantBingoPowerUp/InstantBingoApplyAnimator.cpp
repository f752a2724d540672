/*
 * Plays the parrot that carries the modifier from the power-up charger to a card's cell.
 * PlayApplyAsync instantiates the view, converts both end points to the same UI shadow space and
 * awaits FlyAsync, which moves the parrot in two legs with a pause between them. The feathers at
 * the start and the bounce, shock wave and hit effect at the end are started without being
 * awaited, so the task ends with the landing and not with the last particle.
 */
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoApplyAnimator.h"

#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpChargerWidgetView.h"
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoPowerUpModule.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::InstantBingoPowerUp {

COMPONENT(InstantBingoApplyView);

static const ClassLogger Log("InstantBingoApplyAnimator");

// How far the parrot flies in front of the plane on which shadows fall.
static constexpr float Depth = 0.2f;

Task<> InstantBingoApplyView::FlyAsync(Vector3 start, Vector3 cell, bool toTheLeft, CancellationToken token) {
    auto& parrot = _parrot->OwnTransform();
    parrot.SetPosition(start);
    Owner().SetActive(true);
    // Y and Z are already those of the cell, so the second leg is level. With the default offsets,
    // a start at X 2 gives a side at X 1 on the left or 8.5 on the right.
    const Vector3 side(start.X + (toTheLeft ? _leftSideOffset : _rightSideOffset), cell.Y, cell.Z);
    _parrot->FlipX = side.X > start.X;
    co_await WhenAll(Tween::Move(_parrot, side, _stagingSeconds).Eased(Ease::OutQuad).Done(token),
                     Tween::Scale(_parrot, _apexScale, _stagingSeconds).Eased(Ease::OutQuad).Done(token));
    co_await Delay(_pauseSeconds, token);
    _parrot->FlipX = cell.X > side.X;
    co_await WhenAll(Tween::Move(_parrot, cell, _toCellSeconds).Eased(Ease::InOutQuad).Done(token),
                     Tween::Scale(_parrot, _endScale, _toCellSeconds).Eased(Ease::InOutQuad).Done(token));
}

Task<> InstantBingoApplyAnimator::PlayApplyAsync(Handle<BingoCards::ICardCellView> cell,
                                                 Handle<BingoCards::ICardView> card, int cardId,
                                                 CancellationToken token) {
    auto charger = _views->Get<PowerUps::IPowerUpChargerWidgetView>()->ProgressBarsContainer();
    auto flying =
        co_await _assetLoader->InstantiateResourceAsync(AssetPaths::ApplyView, _containers->A2BAnimation3D(), token);
    // Loading takes time, so cancellation is checked again before the positions of the charger and
    // the cell are read.
    token.ThrowIfCancelled();
    auto start = SpaceUtils::UiToUiShadowSpace(*_cameras, charger->Position(), Depth);
    auto end = SpaceUtils::OrthographicToUiShadowSpace(*_cameras, cell->TileTransform()->Position(), Depth);
    Forget(PlayEffectAsync(AssetPaths::Feathers, start, token), Log, token);
    // The parity of the card's id picks the side: even goes left, odd goes right.
    co_await flying->Get<InstantBingoApplyView>()->FlyAsync(start, end, cardId % 2 == 0, token);
    auto animations = card->CardAnimations();
    Forget(animations->PlayBounceAnimationAsync(token), Log, token);
    Forget(animations->PlayCellsShockWaveBomb(cell, card->CellsViews(), token), Log, token);
    Forget(PlayEffectAsync(AssetPaths::Hit, end, token), Log, token);
}

// The key is taken by value because callers don't await this coroutine, and a reference to their
// temporary string could dangle. The final delay keeps the local effect handle alive for the
// particles' maximum lifetime.
Task<> InstantBingoApplyAnimator::PlayEffectAsync(std::string key, Vector3 place, CancellationToken token) {
    auto effect = co_await _assetLoader->InstantiateResourceAsync(std::move(key), _containers->A2BAnimation3D(), token);
    token.ThrowIfCancelled();
    effect->OwnTransform().SetPosition(place);
    auto particles = effect->FindInChildren<Particles>();
    particles->Play();
    co_await Delay(particles->MaxLifetime(), token);
}

}  // namespace Kavo::Bingo::InstantBingoPowerUp
