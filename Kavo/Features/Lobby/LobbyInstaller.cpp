#include "Kavo/Features/Lobby/LobbyInstaller.h"

#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuCommand.h"
#include "Kavo/Features/Lobby/RoomSelect/RoomSelectInstaller.h"

namespace Kavo::Features::Lobby {

void LobbyInstaller::Install(ContainerBuilder& builder) {
    builder.Register<FlyingSkuCommand>(Lifetime::Transient).As<SkuSystem::IFlyingSkuCommand>();
    builder.Register<FlyingSkuBatchCommand>(Lifetime::Transient).As<IFlyingSkuBatchCommand>();
    builder.Register<PendingRewardAnimations>(Lifetime::Singleton).As<IPendingRewardAnimations>();
    builder.Install<RoomSelectInstaller>();
}

}  // namespace Kavo::Features::Lobby
