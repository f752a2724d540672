/*
 * Registers the room feature in the container, from its saved state and configuration to its
 * services, target view and cheat. Most types are singletons because they hold state that others
 * must share, such as the rooms in memory. Those used through an interface are registered under
 * it, while helpers inside the feature are asked for by their own class.
 */
#include "Kavo/Features/Room/RoomInstaller.h"

#include "Kavo/Features/Room/BingoRewardsService.h"
#include "Kavo/Features/Room/Cheats/RoomCheat.h"
#include "Kavo/Features/Room/FtueRoomResolver.h"
#include "Kavo/Features/Room/RemoteRoomConfigsDataService.h"
#include "Kavo/Features/Room/RoomCompletionAnalyticsTracker.h"
#include "Kavo/Features/Room/RoomConfigsService.h"
#include "Kavo/Features/Room/RoomCostService.h"
#include "Kavo/Features/Room/RoomDataInitializer.h"
#include "Kavo/Features/Room/RoomProgressService.h"
#include "Kavo/Features/Room/RoomTargetCarryOverService.h"
#include "Kavo/Features/Room/RoomTargetService.h"
#include "Kavo/Features/Room/RoomTargetViewController.h"
#include "Kavo/Features/RoundModes/RoundModeBackgroundColorsProvider.h"
#include "Kavo/Features/RoundModes/RoundModesService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Room {

void RoomInstaller::Install(ContainerBuilder& builder) {
    // Both ids are registered under the name "room", which is also the key of the feature's
    // configuration and state.
    SkuSystem::SkuRegistry::RegisterIn(builder, SkuId::RoomTarget, "room");
    SkuSystem::SkuRegistry::RegisterIn(builder, SkuId::FreeRound, "room");
    builder.Register<RoomFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    builder.Register<RoomFeatureState>(Lifetime::Singleton).As<IFeatureState>();
    builder.Register<LocalRoomsResolver>(Lifetime::Singleton).As<ILocalRoomsResolver>();
    // One object serves both interfaces, so everybody who asks for either sees the same current
    // room.
    builder.Register<RoomProgressService>(Lifetime::Singleton).As<IRoomProgressService, IFeatureRoomProgressProvider>();
    // RoomConfigsService takes this by its class. A second instance would have a map of its own
    // and miss the rooms added to the first.
    builder.Register<RoomConfigsDataStorage>(Lifetime::Singleton);
    builder.Register<RoomProgression::RoomProgressionClient>(Lifetime::Singleton);
    builder.Register<RemoteRoomConfigsDataService>(Lifetime::Singleton).As<IRemoteRoomConfigsDataService>();
    builder.Register<RoomConfigLoadService>(Lifetime::Singleton);
    builder.Register<RoomConfigsService>(Lifetime::Singleton).As<IRoomConfigsService>();
    // The second state registered as IFeatureState here: the carry-over is kept apart from the
    // player's progress through the rooms.
    builder.Register<RoomTargetCarryOverFeatureState>(Lifetime::Singleton).As<IFeatureState>();
    builder.Register<RoomTargetCarryOverService>(Lifetime::Singleton).As<IRoomTargetCarryOverService>();
    builder.Register<RoomTargetService>(Lifetime::Singleton);
    RegisterViewController<RoomTargetViewController, RoomTargetView>(builder);
    builder.Register<RoomCompletionAnalyticsTracker>(Lifetime::Singleton);
    // Resolved as soon as the container is built, and the result is dropped. The tracker is wanted
    // for existing, not for being called from here.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<RoomCompletionAnalyticsTracker>(); });
    builder.Register<BingoRewardsService>(Lifetime::Singleton).As<IBingoRewardsService>();
    builder.Register<RoomDataInitializer>(Lifetime::Singleton).As<IRoomDataInitializer>();
    // RoomDataInitializer takes this by its class and starts it at the end of its own work, so
    // registering it doesn't begin the preloading.
    builder.Register<RoomConfigsPreloadService>(Lifetime::Singleton);
    builder.Register<FtueRoomResolver>(Lifetime::Singleton).As<IFtueRoomResolver>();
    builder.Register<RoomCostService>(Lifetime::Singleton).As<IRoomCostService>();
    // The exception among the lifetimes: each request gets a new cheat.
    builder.Register<RoomCheat>(Lifetime::Transient);
    // The services for round modes come from a neighbouring namespace but are installed along with
    // the rooms, whose configurations list the modes.
    builder.Register<RoundModes::RoundModesService>(Lifetime::Singleton).As<RoundModes::IRoundModesService>();
    builder.Register<RoundModes::RoundModeBackgroundColorsProvider>(Lifetime::Singleton)
        .As<RoundModes::IRoundModeBackgroundColorsProvider>();
}

}  // namespace Kavo::Features::Room
