/*
 * Animates a card and places its cells. The shock waves differ only in the motion data they hand
 * to the shared wave view, so they also share its limit of one wave at a time. Shaking returns to
 * the scale found at creation, and the glow marks the column of a ball. SetCells lays the cells
 * out in rows of five around the middle of their container.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/CardView.h"

#include "Kavo/Bingo/Common/BingoUtils.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(CardAnimations);
COMPONENT(CardView);

void CardAnimations::OnCreated() {
    Component::OnCreated();
    _defaultScale = OwnTransform().LocalScale();
    for (const auto& glow : _glow) {
        glow->SetActive(false);
    }
}

Task<> CardAnimations::PlayCellsShockWaveDaub(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                              CancellationToken token) {
    return ShouldPlayShockWaveOnDaub
               ? _shockWave->PlayAsync(std::move(cells), std::move(daubedCell), MotionMinimal, std::move(token))
               : ReadyTask();
}

Task<> CardAnimations::PlayCellsShockWaveBomb(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                              CancellationToken token) {
    return _shockWave->PlayAsync(std::move(cells), std::move(daubedCell), MotionLarge, std::move(token));
}

Task<> CardAnimations::PlayCellsShockWaveBusterLandOnCellAsync(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                                               CancellationToken token) {
    return _shockWave->PlayAsync(std::move(cells), std::move(daubedCell), MotionMiddle, std::move(token));
}

Task<> CardAnimations::PlayCellsShockWaveLastChanceCannon(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                                          CancellationToken token) {
    return _shockWave->PlayAsync(std::move(cells), std::move(daubedCell), MotionLastChanceCannon, std::move(token));
}

Task<> CardAnimations::ShakeCardAsync(CancellationToken token) {
    // A shake may still be running. Ending it first puts the default scale back, so the new one
    // doesn't start from a stretched card.
    _shake.Kill();
    _shake =
        Tween::PunchScale(this, {.By = Vector3(1, 1, 1) * ShakeScale, .Seconds = ShakeSeconds, .Vibrato = ShakeVibrato})
            .OnKill(this, &CardAnimations::RestoreScale);
    co_await _shake.Done(std::move(token));
}

void CardAnimations::RestoreScale() {
    // The tween may be killed when the card is already gone.
    if (!IsDestroyed()) {
        OwnTransform().SetLocalScale(_defaultScale);
    }
}

void CardAnimations::ShowHeaderGlow(int ballNumber) {
    auto column = static_cast<std::size_t>(BingoUtils::GetColumnIndex(ballNumber));
    // Setting every glow, not just the one wanted, also turns off that of the previous ball.
    for (std::size_t i = 0; i < _glow.size(); i++) {
        _glow[i]->SetActive(i == column);
    }
}

void CardView::SetCells(CardCellViews cells) {
    _cells = std::move(cells);
    // With the defaults, (616 - 36) / 5 / 100 gives a pitch of 1.16 units. Cell 0 then lies at
    // (-2.32, 2.32), cell 7 at (0, 1.16) and cell 12 in the middle.
    float pitch = static_cast<float>(ContainerSizePixels - 2 * PaddingPixels) / 5 / PixelsPerUnit;
    float half = 2 * pitch;
    for (std::size_t i = 0; i < _cells.size(); i++) {
        auto cell = _cells[i]->CellTransform();
        // The parent is set first, as the position below is relative to the container.
        cell->Owner().SetParent(&_cellsContainer->Owner(), Keep::Local);
        cell->SetLocalPosition({pitch * static_cast<float>(i % 5) - half, half - pitch * static_cast<float>(i / 5), 0});
    }
}

void CardView::MoveToZ(float z) {
    auto position = OwnTransform().LocalPosition();
    OwnTransform().SetLocalPosition({position.X, position.Y, z});
}

}  // namespace Kavo::Bingo::BingoCards
