#pragma once

#include "Engine/Animation/Curve.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/ICardView.h"

namespace Kavo::Bingo::BingoCards {

// How a wave pushes the cells around its centre, in world units.
struct CellsShockWaveFxMotionData {
    float Duration = 0.32f;          // of one cell's push and return
    float DelayPerDistance = 0.03f;  // for each ring of cells
    float MaxDistance = 5;           // where the push has faded to nothing
    float MaxOffset = 0.9f;
    float MaxExtraScale = 0.3f;
    Curve WaveCurve;  // 0 is at rest, 1 pushed
    float DistanceBetweenTiles = 1.16f;
};
BOOST_DESCRIBE_STRUCT(CellsShockWaveFxMotionData, (),
                      (Duration, DelayPerDistance, MaxDistance, MaxOffset, MaxExtraScale, WaveCurve,
                       DistanceBetweenTiles))

class CellsShockWaveAnimationView : public Component {
public:
    // Only one wave runs at a time: further calls meanwhile end at once.
    Task<> PlayAsync(CardCellViews cells, Handle<ICardCellView> centre, Ref<const CellsShockWaveFxMotionData> motion,
                     CancellationToken token);

private:
    static Task<> PushAsync(Handle<ICardCellView> cell, Vector3 offset, float weight, double delay,
                            Ref<const CellsShockWaveFxMotionData> motion, CancellationToken token);

    bool _isPlaying = false;

    BOOST_DESCRIBE_CLASS(CellsShockWaveAnimationView, (Component), (), (), ())
};

}  // namespace Kavo::Bingo::BingoCards
