/*
 * Registers test services and a reporter that swallows failures in the container of a deal, so
 * that the cards module finds the interfaces it asks for. Each is scoped and known by its
 * interface, not by its class.
 */
#include "App/Cards/CardsStandIns.h"

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"

namespace App {

void CardsStandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<Features::Room::TestBingoRewards>(Lifetime::Scoped).As<Features::Room::IBingoRewardsService>();
    builder.Register<Features::Room::TestRoomProgress>(Lifetime::Scoped).As<Features::Room::IRoomProgressService>();
    builder.Register<Features::Room::TestRoundModes>(Lifetime::Scoped).As<Features::RoundModes::IRoundModesService>();
    builder.Register<SilentModuleReporter>(Lifetime::Scoped).As<Bingo::Room::IModuleLoadTechAnalyticsReporter>();
    builder.Register<Bingo::Room::ChestRewardsTaskAwaiter>(Lifetime::Scoped)
        .As<Bingo::Room::IChestRewardsTaskAwaiter>();
}

}  // namespace App
