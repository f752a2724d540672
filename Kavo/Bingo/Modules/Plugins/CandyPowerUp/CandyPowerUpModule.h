#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/Animation/Particles.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/ExplosionController.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"
#include "Kavo/Core/A2BAnimation/FlyingTrail.h"
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"

namespace Kavo::Bingo::CandyPowerUp {

// A candy that swells where its object stands, bursts, and shoots sweets at the targets. Its clip calls
// AnimationEventOnHit when it bursts. What is left of the candy flies about like a balloon, another way each time.
class CandyExplosionView : public Component {
public:
    struct Shot {
        Vector3 Target;
        std::function<void()> OnLanded;
    };

    // Ends when the clip is over and the last sweet has landed.
    Task<> PlayAsync(std::vector<Shot> shots, CancellationToken token);
    void AnimationEventOnHit();

private:
    Task<> FlyAsync(Shot shot, CancellationToken token) const;

    Template<Flying3DObject> _sweet;
    float _flightSeconds = 0.45f;
    // How far a sweet's path bends towards the viewer.
    float _bend = 4;
    Curve _scale = Curve::Constant(1);
    Handle<Particles> _burst;
    Handle<MultiPointsPathTweener> _way;
    Handle<FlyingTrail> _trail;
    Random _random;
    std::vector<Shot> _shots;
    std::vector<Task<>> _flights;
    CancellationToken _token;

    BOOST_DESCRIBE_CLASS(CandyExplosionView, (Component), (AnimationEventOnHit), (),
                         (_sweet, _flightSeconds, _bend, _scale, _burst, _way, _trail))
};

// Daubs each target when its sweet lands there. Targets whose cells are daubed already are moved first, also to other
// cards.
class CandyPowerUpRoundController final : public PowerUps::ExplosionController {
public:
    using ExplosionController::ExplosionController;

private:
    const PowerUps::Explosion& Kind() const override;
    Task<> ShowAsync(Ref<PowerUps::Blast> blast) override;
};

class CandyPowerUpModule final : public Room::ModuleBase<CandyPowerUpModule> {
public:
    static constexpr auto Id = "candyPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::CandyPowerUp
