/*
 * Registers one of two chest controllers, depending on whether the regular or the welcome module
 * is loaded.
 */
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestController.h"

namespace Kavo::Bingo::RoundChest {

// Shared by both modules, which differ only in the controller type and the module that starts it.
template <class TModule, class TController>
static void LoadChest(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {RoundChestControllerBase::ViewKey});
    // Registered under the base type, because that is the type StartWithModule is given on the
    // next line.
    builder.Register<TController>(Lifetime::Transient).template As<RoundChestControllerBase>();
    Room::StartWithModule<RoundChestControllerBase, Room::ModuleInfo<TModule>>(builder);
}

void RoundChestModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadChest<RoundChestModule, RegularRoundChestController>(builder);
}

void WelcomeRoundChestModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadChest<WelcomeRoundChestModule, WelcomeRoundChestController>(builder);
}

}  // namespace Kavo::Bingo::RoundChest
