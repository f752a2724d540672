/*
 * Binds the login classes to the interfaces through which the rest of the game asks for them. Each
 * is a singleton, so whoever resolves the session authenticator, the user's data or the login
 * state shares one object and what it remembers.
 */
#include "Kavo/Core/Login/LoginInstaller.h"

#include "Kavo/Core/Login/GuestSessionAuthenticator.h"
#include "Kavo/Core/Login/LoginService.h"

namespace Kavo::Core {

void LoginInstaller::Install(ContainerBuilder& builder) {
    builder.Register<UserDataProvider>(Lifetime::Singleton).As<IUserDataProvider>();
    builder.Register<UserLinkedCredentialsProvider>(Lifetime::Singleton).As<ILinkedCredentialTypes>();
    builder.Register<UnfinishedAccountMove>(Lifetime::Singleton);
    builder.Register<GuestSessionAuthenticator>(Lifetime::Singleton).As<ISessionAuthenticator>();
    builder.Register<LoginTechAnalyticsReporter>(Lifetime::Singleton).As<ILoginTechAnalyticsReporter>();
    builder.Register<LoginService>(Lifetime::Singleton).As<ILoginStateProvider>();
}

}  // namespace Kavo::Core
