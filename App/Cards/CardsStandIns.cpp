#include "App/Cards/CardsStandIns.h"

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"

namespace App {

void CardsStandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<PlainRoom>(Lifetime::Scoped)
        .As<Features::Room::IBingoRewardsService, Features::Room::IRoomProgressService,
            Features::Room::IRoundModesService>();
    builder.Register<SilentModuleReporter>(Lifetime::Scoped).As<Bingo::Room::IModuleLoadTechAnalyticsReporter>();
    builder.Register<Bingo::Room::ChestRewardsTaskAwaiter>(Lifetime::Scoped)
        .As<Bingo::Room::IChestRewardsTaskAwaiter>();
}

}  // namespace App
