/*
 * Registers the parts of the friends feature with the container. The API client, the backend, the
 * service and the mock configuration are singletons, so their users share one of each.
 */
#include "Kavo/Features/Friends/FriendsInstaller.h"

#include "Kavo/Features/Friends/Api/FriendsCenterApiClient.h"
#include "Kavo/Features/Friends/Cheats/FriendsMocks.h"
#include "Kavo/Features/Friends/FriendsPageViewController.h"
#include "Kavo/Features/Friends/FriendsService.h"

namespace Kavo::Features::Friends {

void FriendsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<FriendsCenterApiClient>(Lifetime::Singleton).As<IFriendsCenterApiClient>();
    RegisterRemoteFeatureState<FriendsCenterState>(builder);
    // Also registered as itself, because FriendsOverlayCheat asks for the real backend by its
    // class. Sharing one instance makes the pause between searches hold for all who use it.
    builder.Register<FriendsBackend>(Lifetime::Singleton).As<FriendsBackend, IFriendsBackend>();
    builder.Register<FriendsService>(Lifetime::Singleton).As<FriendsService, IFriendsService>();
    // Registered only as itself: the server, which sends the features' configurations, doesn't know this one.
    builder.Register<FriendsMockConfiguration>(Lifetime::Singleton);
    RegisterViewController<FriendsPageViewController, FriendsPageView>(builder);
}

}  // namespace Kavo::Features::Friends
