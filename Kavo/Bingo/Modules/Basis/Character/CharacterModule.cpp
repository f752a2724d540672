/*
 * Registers the parts of the character module and starts its controllers. The character and its
 * charger run side by side under one token, and the charger is left out in rooms where the
 * character doesn't charge.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterModule.h"

#include "Kavo/Bingo/Modules/Basis/Character/CharacterChargeService.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterChargerController.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterController.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CharacterChargeScoreProvider.h"

namespace Kavo::Bingo::Character {

static const ClassLogger Log("CharacterModuleController");

Task<> CharacterModuleController::FlowAsync(CancellationToken token) {
    // If this version lacks the room's character, the room is played without it.
    Forget(ExecuteAndWaitResultAsync<CharacterController>(token), Log, token);
    // The model must be there by now, as it is read without a check. CharacterInfoProvider is
    // active only when it has one.
    if (_infoProvider->InfoModel()->ShouldCharge) {
        co_await ExecuteAndWaitResultAsync<CharacterChargerController>(token);
    }
}

void CharacterModule::LoadAtBootstrap(ContainerBuilder& builder) {
    // Created at once, so that it hears of the round's data.
    builder.Register<CharacterChargeService>(Lifetime::Scoped).As<ICharacterChargeService>();
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<ICharacterChargeService>(); });
    builder.Register<LastChanceCannon::CharacterChargeScoreProvider>(Lifetime::Scoped)
        .As<LastChanceCannon::ICellScoreProvider>();
    // Transient, because a presenter holds one booth and one character, and ShowAsync may be
    // called only once on each.
    builder.Register<CharacterPresenter>(Lifetime::Transient);
    builder.Register<CharacterDaubChargeFlyAnimator>(Lifetime::Scoped);
    // Loads the three prefabs ahead. The keys are the constants that the controllers and the
    // animator use themselves, so the two can't drift apart.
    PowerUps::Preload(builder, {CharacterController::ViewKey, CharacterChargerController::ViewKey,
                                CharacterDaubChargeFlyAnimator::ViewKey});
    Room::StartWithModule<CharacterModuleController, ICharacterInfoProvider>(builder);
}

}  // namespace Kavo::Bingo::Character
