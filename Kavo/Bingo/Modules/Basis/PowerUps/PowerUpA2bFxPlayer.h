#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpA2BFxProvider.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Bingo::PowerUps {

// Stands on the charger, from where the items of power-ups fly to the cells: most along a curve towards the viewer,
// candies and bombs along a path of their own.
class PowerUpA2bFxPlayer : public Component, public IPowerUpA2bFxPlayer {
public:
    void Initialize(Ref<ICameraProvider> cameraProvider) override { _cameras = std::move(cameraProvider); }
    Task<> PlayA2bItemSequence(FlyingItemData item, CancellationToken token) override;

private:
    Task<> FlyAlongCurveAsync(FlyingItemData item, Vector3 end, CancellationToken token);
    Task<> FlyAlongOwnPathAsync(FlyingItemData item, Vector3 end, CancellationToken token);

    Handle<RectTransform> _startPoint;
    float _pathCurveForwardOffset = 5;
    // How high the middle of the curve lies: 0 is the height of its end, 1 that of its start.
    float _midPointHeightPercentage = 0.75f;
    float _zOffset = 1;
    AxisType _upAxis = AxisType::Y;
    Ref<ICameraProvider> _cameras;

    BOOST_DESCRIBE_CLASS(PowerUpA2bFxPlayer, (Component), (), (),
                         (_startPoint, _pathCurveForwardOffset, _midPointHeightPercentage, _zOffset, _upAxis))
};

}  // namespace Kavo::Bingo::PowerUps
