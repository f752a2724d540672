#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/ExplosionController.h"

namespace Kavo::Bingo::BombPowerUp {

// A bomb that explodes where its object stands. Its clip calls AnimationEventOnHit when it bursts.
class BombExplosionView : public Component {
public:
    Event<> CardHit;

    Task<> PlayAsync(CancellationToken token);
    void AnimationEventOnHit() { CardHit.Raise(); }

private:
    BOOST_DESCRIBE_CLASS(BombExplosionView, (Component), (AnimationEventOnHit), (), ())
};

// Daubs all its targets at once, when the bomb bursts.
class BombPowerUpRoundController final : public PowerUps::ExplosionController {
public:
    using ExplosionController::ExplosionController;

private:
    const PowerUps::Explosion& Kind() const override;
    Task<> ShowAsync(Ref<PowerUps::Blast> blast) override;
};

class BombPowerUpModule final : public Room::ModuleBase<BombPowerUpModule> {
public:
    static constexpr auto Id = "bombPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::BombPowerUp
