#include "Kavo/Features/Lobby/LobbyInstaller.h"

#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuCommand.h"
#include "Kavo/Features/Lobby/Ftue/DueLobbyTutorial.h"
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"
#include "Kavo/Features/Lobby/RoomSelect/RoomSelectInstaller.h"
#include "Kavo/Features/Lobby/Screen/LobbyRewards.h"

namespace Kavo::Features::Lobby {

void LobbyInstaller::Install(ContainerBuilder& builder) {
    // A singleton, because rewards still fly when the popup that sent them is gone: a command that the popup's scope
    // made would load with that scope's loader, which ends with the popup.
    builder.Register<FlyingSkuCommand>(Lifetime::Singleton).As<SkuSystem::IFlyingSkuCommand>();
    builder.Register<FlyingSkuBatchCommand>(Lifetime::Transient).As<IFlyingSkuBatchCommand>();
    builder.Register<PendingRewardAnimations>(Lifetime::Singleton).As<IPendingRewardAnimations>();
    builder.Register<ShowPageCommand>(Lifetime::Singleton).As<IShowPageCommand, ShowPageCommand>();
    builder.Register<LobbyPageSelectionNotifier>(Lifetime::Singleton)
        .As<ILobbyPageSelectionNotifier, LobbyPageSelectionNotifier>();
    builder.Register<LobbyRewardClaimsTrigger>(Lifetime::Singleton);
    builder.Register<LobbyRewardingAnimateCommand>(Lifetime::Transient);
    builder.Register<LobbyRoundPlayback>(Lifetime::Transient);
    builder.Register<DueLobbyTutorial>(Lifetime::Transient);
    builder.Install<RoomSelectInstaller>();
}

}  // namespace Kavo::Features::Lobby
