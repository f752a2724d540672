/*
 * Declares an applier built from the round's cards, a resolver of targets, an animator for the
 * flights and an applier for the modifiers. Subclasses can replace the flight alone, through
 * FlyAsync; the handling of a single target stays private.
 */
#pragma once

#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Modifiers/ModifierApplier.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"

namespace Kavo::Bingo::PowerUps {

// Brings a modifier to each target of the power-up, where it waits for the cell's daub. Serves all power-ups that leave
// modifiers.
class ModifierPowerUpApplier : public PowerUpApplierBase {
public:
    ModifierPowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList cards,
                           Ref<BingoCards::IModifierApplier> modifiers, Ref<IBingoFlyingObjectsAnimator> flights,
                           Ref<IPowerUpModifierTargetsResolver> resolver)
        : PowerUpApplierBase(std::move(powerUp)),
          _cards(std::move(cards)),
          _modifiers(std::move(modifiers)),
          _flights(std::move(flights)),
          _resolver(std::move(resolver)) {}
    Task<> ApplyAsync(CancellationToken token) override;

protected:
    // Override this to change how the modifier travels. By default the power-up's type selects the
    // animation, and the views of both the cell and its card are passed on, so `target` needs
    // both.
    virtual Task<> FlyAsync(const TargetPlace& target, CancellationToken token) {
        return _flights->PlayFlyingObjectAnimationAsync(PowerUpData->PowerUpType, target.Cell->View(),
                                                        target.Card->View(), std::move(token));
    }

private:
    // Takes the target as a Ref, so that it stays alive while the task is suspended.
    Task<> PlaceAsync(Ref<Round::TargetDataModel> target, CancellationToken token);

    BingoCards::BingoCardList _cards;
    Ref<BingoCards::IModifierApplier> _modifiers;
    Ref<IBingoFlyingObjectsAnimator> _flights;
    Ref<IPowerUpModifierTargetsResolver> _resolver;
};

}  // namespace Kavo::Bingo::PowerUps
