#pragma once

#include "Base/Random.h"
#include "Engine/UI/Line.h"

namespace Kavo::Bingo::ClusterPowerUp {

// A jagged bolt between two points, which changes its shape many times a second, with a glow where it hits. Its own
// object needs a Line, which draws the shine around the bolt.
class ClusterLightningBoltView : public Component {
public:
    // Both points are in world space.
    Vector3 From;
    Vector3 To;

    void Update() override;
    // The bolt goes on flickering while it fades, and the glow shrinks.
    Task<> FadeOutAsync(float seconds, CancellationToken token);

private:
    void Regenerate();

    Handle<Line> _core;
    Handle<SceneObject> _glow;
    // How often the straight line is halved: 6 times make 64 parts.
    int _generations = 6;
    float _duration = 0.05f;
    // How far the middle may lie beside the straight line, as a share of its length.
    float _chaosFactor = 0.15f;
    float _untilNext = 0;
    Random _random;

    BOOST_DESCRIBE_CLASS(ClusterLightningBoltView, (Component), (), (),
                         (_core, _glow, _generations, _duration, _chaosFactor))
};

}  // namespace Kavo::Bingo::ClusterPowerUp
