/*
 * Registers the services for linking and restoring accounts as singletons under their interfaces,
 * so whoever resolves an interface from one container shares one instance.
 */
#include "Kavo/Core/Accounts/AccountsInstaller.h"

#include "Kavo/Core/Accounts/AccountLinkingService.h"
#include "Kavo/Core/Accounts/AccountRestoreService.h"

namespace Kavo::Core {

void AccountsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<AccountRestoreService>(Lifetime::Singleton).As<IAccountRestoreService>();
    builder.Register<AccountLinkingService>(Lifetime::Singleton).As<IAccountLinkingService>();
}

}  // namespace Kavo::Core
