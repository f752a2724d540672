/*
 * Gives the character one charge for a power-up, after an animation has shown the charge flying to
 * it. The applier waits for the flight, charges through the character service and only then
 * reports a failed flight. The module registers this applier for power-ups of the type
 * CharacterCharge.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"

namespace Kavo::Bingo::CharacterChargePowerUp {

// Charges the room's character by a step, when the charge has flown there.
class CharacterChargePowerUpApplier final : public PowerUps::PowerUpApplierBase {
public:
    CharacterChargePowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList,
                                  Ref<Character::ICharacterChargeService> character,
                                  Ref<Room::IBingoRoomAnimationMediator> animations)
        : PowerUpApplierBase(std::move(powerUp)),
          _character(std::move(character)),
          _animations(std::move(animations)) {}
    Task<> ApplyAsync(CancellationToken token) override {
        // Settled keeps a failure of the flight as a result instead of throwing it here, so a
        // broken animation doesn't cost the player the charge.
        auto flight =
            co_await Settled(_animations->AnimateAsync(Character::CharacterChargeFromPowerUpAnimation{}, token));
        // A cancelled flight ends here, before anything is charged.
        token.ThrowIfCancelled();
        _character->Charge(1);
        // Must stay behind the charge: it throws if the flight failed.
        flight.Rethrow();
    }

private:
    Ref<Character::ICharacterChargeService> _character;
    Ref<Room::IBingoRoomAnimationMediator> _animations;
};

class CharacterChargePowerUpModule final : public Room::ModuleBase<CharacterChargePowerUpModule> {
public:
    static constexpr auto Id = "characterChargePowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // No room data can switch this module off.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder) {
        PowerUps::ApplyPowerUpsBy<CharacterChargePowerUpApplier, Round::PowerUpType::CharacterCharge>(builder);
    }
};

}  // namespace Kavo::Bingo::CharacterChargePowerUp
