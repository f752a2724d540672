#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/ConnectionLostBanner.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundSyncService.h"

namespace Kavo::Bingo::RoundConnection {

void RoundConnectionModule::LoadAtBootstrap(ContainerBuilder& builder) {
    builder.Register<RoundConnectionConfig>(Lifetime::Scoped);
    builder.Register<RoundConnectionService>(Lifetime::Scoped).As<IRoundConnectionService, IRoundConnectionReporter>();
    builder.Register<RoundSyncService>(Lifetime::Scoped);
    // The connection service and the sync service have to hear of the round from its start. The sync service comes
    // second, because it depends on the state that the connection service keeps.
    builder.OnBuilt([](Resolver& scope) {
        (void)scope.Resolve<IRoundConnectionService>();
        (void)scope.Resolve<RoundSyncService>();
    });
    builder.Register<ConnectionRoundEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
    PowerUps::Preload(builder, {ConnectionLostBannerController::ViewKey});
    Room::StartWithModule<ConnectionLostBannerController, Room::ModuleInfo<RoundConnectionModule>>(builder);
}

}  // namespace Kavo::Bingo::RoundConnection
