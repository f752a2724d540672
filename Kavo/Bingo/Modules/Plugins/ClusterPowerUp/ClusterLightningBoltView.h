#pragma once

#include "Base/Random.h"
#include "Engine/UI/Line.h"

namespace Kavo::Bingo::ClusterPowerUp {

// A jagged bolt between two points, which becomes another one many times a second, with a glow where it hits. Its
// object has a line for the shine around it.
class ClusterLightningBoltView : public Component {
public:
    // Of the world.
    Vector3 From;
    Vector3 To;

    void Update() override;
    // It goes on flickering, ever fainter; the glow shrinks.
    Task<> FadeOutAsync(float seconds, CancellationToken token);

private:
    void Regenerate();

    Handle<Line> _core;
    Handle<SceneObject> _glow;
    // Halvings of the straight way: 2 to that power parts.
    int _generations = 6;
    float _duration = 0.05f;
    // How far the middle lies beside the way, as a share of its length.
    float _chaosFactor = 0.15f;
    float _untilNext = 0;
    Random _random;

    BOOST_DESCRIBE_CLASS(ClusterLightningBoltView, (Component), (), (),
                         (_core, _glow, _generations, _duration, _chaosFactor))
};

}  // namespace Kavo::Bingo::ClusterPowerUp
