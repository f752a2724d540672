#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterLightningBoltView.h"

namespace Kavo::Bingo::ClusterPowerUp {

// How a card and its cells shake while the bolts burn.
struct ClusterPowerUpCardShakeAnimationData {
    float SegmentSeconds = 0.25f;
    float Strength = 0.05f;
    int Vibrato = 125;
    float Randomness = 90;
    float CellsStrengthMultiplier = 1;
};
BOOST_DESCRIBE_STRUCT(ClusterPowerUpCardShakeAnimationData, (),
                      (SegmentSeconds, Strength, Vibrato, Randomness, CellsStrengthMultiplier))

// The cloud's path: a bow that goes on a little beyond both of its ends, because the flight's easing goes below 0 and
// above 1.
class CloudPath {
public:
    CloudPath(Vector3 start, Vector3 end, float bow, float reach);
    Vector3 At(float t) const;

private:
    std::array<Vector3, 4> _points;
    Vector3 _beforeStart;
    Vector3 _afterEnd;
};

// A cloud that grows at the charger, flies to a card, shoots a bolt at each cell, and vanishes. Its clip "Shoot" calls
// SetIsReadyToShoot when the cloud may shoot.
class ClusterPowerUpApplyView : public Component {
public:
    struct Moments {
        std::function<void()> OnBoltsLanded;
        // Called once, for all cells.
        std::function<void()> OnDaub;
        std::function<void()> OnBoltsGone;
    };

    // All points are in world space, in one plane. If cancelled, it ends at once and calls none of the Moments any
    // more.
    Task<> PlayAsync(Vector3 start, Vector3 end, std::vector<Vector3> cells, Moments moments, CancellationToken token);
    void SetIsReadyToShoot() { _isReadyToShoot = true; }
    const ClusterPowerUpCardShakeAnimationData& CardShake() const { return _cardShake; }

private:
    std::vector<Handle<ClusterLightningBoltView>> Shoot(const std::vector<Vector3>& cells);
    Task<> FlickerAsync(CancellationToken token);

    Handle<SceneObject> _cloud;
    // The cloud leaves a trail only on this first share of its path.
    Handle<Trail> _trail;
    float _trailShare = 0.4f;
    Handle<Particles> _puff;
    // Sparks and a flickering rim, shown while the cloud shoots.
    Handle<Particles> _sparks;
    Handle<SpriteRenderer> _rim;
    Vector2 _rimStepSeconds{0.03f, 0.1f};
    Template<ClusterLightningBoltView> _bolt;
    ClusterPowerUpCardShakeAnimationData _cardShake;
    float _flightSeconds = 2.2f;
    float _curveStrength = 0.35f;
    float _overshootReach = 0.18f;
    float _growSeconds = 0.22f;
    float _shakeStrength = 0.125f;
    float _boltFlightSeconds = 0.15f;
    Vector2 _boltFlightExtraSeconds{0, 0.1f};
    float _burnSeconds = 1.5f;
    float _burnShareBeforeDaub = 0.9f;
    float _boltFadeSeconds = 0.2f;
    float _shrinkSeconds = 0.5f;
    bool _isReadyToShoot = false;
    bool _isShooting = false;
    Random _random;

    BOOST_DESCRIBE_CLASS(ClusterPowerUpApplyView, (Component), (SetIsReadyToShoot), (),
                         (_cloud, _trail, _trailShare, _puff, _sparks, _rim, _rimStepSeconds, _bolt, _cardShake,
                          _flightSeconds, _curveStrength, _overshootReach, _growSeconds, _shakeStrength,
                          _boltFlightSeconds, _boltFlightExtraSeconds, _burnSeconds, _burnShareBeforeDaub,
                          _boltFadeSeconds, _shrinkSeconds))
};

}  // namespace Kavo::Bingo::ClusterPowerUp
