/*
 * Registers the API client, the restore and the sync as singletons. The restore asks the sync
 * whether it has restored in this session, so it must see the very instance that did the work.
 */
#include "Kavo/Core/UserState/UserStateInstaller.h"

#include "Kavo/Core/UserState/StateRestoreService.h"
#include "Kavo/Core/UserState/UserStateSyncService.h"

namespace Kavo::Core {

void UserStateInstaller::Install(ContainerBuilder& builder) {
    builder.Register<UserStateApiClient>(Lifetime::Singleton).As<IUserStateApiClient>();
    builder.Register<StateRestoreService>(Lifetime::Singleton).As<IStateRestoreService, IInitializable>();
    builder.Register<UserStateSyncService>(Lifetime::Singleton).As<IUserStateSync, IInitializable>();
}

}  // namespace Kavo::Core
