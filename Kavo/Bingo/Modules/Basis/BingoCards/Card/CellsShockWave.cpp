/*
 * Pushes the cells around a centre outwards and lets them return, as a wave. PlayAsync works out
 * the direction, strength and delay for each cell, and PushAsync then moves that cell on its own.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/CellsShockWave.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(CellsShockWaveAnimationView);

// By rounding, a neighbour may lie a hair beyond its ring.
static constexpr float RingTolerance = 0.0001f;

Task<> CellsShockWaveAnimationView::PlayAsync(CardCellViews cells, Handle<ICardCellView> centre,
                                              Ref<const CellsShockWaveFxMotionData> motion, CancellationToken token) {
    if (_isPlaying) {
        co_return;
    }
    auto from = centre->CellTransform()->Position();
    std::vector<Task<>> pushes;
    for (const auto& cell : cells) {
        if (cell == centre) {
            continue;
        }
        auto away = cell->CellTransform()->Position() - from;
        auto distance = away.Length();
        // At a spacing of 1.16, a direct neighbour is in ring 1 and waits 0.03 seconds; a diagonal
        // one, 1.64 away, is in ring 2 and waits 0.06.
        auto rings = std::ceil(std::max(0.0f, distance / motion->DistanceBetweenTiles - RingTolerance));
        // Falls from 1 at the centre to 0 at MaxDistance: 1.16 of 5 gives 0.768.
        auto factor = 1 - std::clamp(distance / motion->MaxDistance, 0.0f, 1.0f);
        // A cell on the very centre has no direction to normalise.
        auto direction = distance > 0.00001f ? away.Normalized() : Vector3();
        pushes.push_back(PushAsync(cell, direction * (factor * motion->MaxOffset), factor,
                                   static_cast<double>(rings * motion->DelayPerDistance), motion, token));
    }
    _isPlaying = true;
    // The error is held back until the flag is cleared; otherwise one cancelled wave would block
    // all later ones.
    auto outcome = co_await Settled(WhenAll(std::move(pushes)));
    _isPlaying = false;
    outcome.Rethrow();
}

Task<> CellsShockWaveAnimationView::PushAsync(Handle<ICardCellView> cell, Vector3 offset, float weight, double delay,
                                              Ref<const CellsShockWaveFxMotionData> motion, CancellationToken token) {
    // The cell may have been destroyed during the delay.
    if (!co_await Quietly(Delay(delay, token)) || !cell) {
        co_return;
    }
    auto tile = cell->TileHolder();
    co_await Tween::Value(0, 1, motion->Duration,
                          [tile, offset, weight, motion](float progress) {
                              auto push = motion->WaveCurve.At(progress);
                              // Moves the holder inside the cell, so the cell keeps its place in
                              // the layout.
                              tile->SetLocalPosition(offset * push);
                              tile->SetLocalScale(1 + push * weight * motion->MaxExtraScale);
                          })
        .LinkTo(tile)
        .Done(token);
}

}  // namespace Kavo::Bingo::BingoCards
