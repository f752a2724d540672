/*
 * Registers the ways to sign in and the adapters behind them, split over two scopes. The providers
 * are made anew with each start of the app, while the state of Game Center and Play Games stays in
 * the root scope. The providers for these two take their dependencies from there, so both
 * installers are needed.
 */
#include "Kavo/Features/Accounts/AccountsFeatureInstaller.h"

#include "Kavo/Core/Accounts/PendingRestoreAccount.h"
#include "Kavo/Features/Accounts/AccountNameDialog.h"
#include "Kavo/Features/Accounts/AppleGameCenter/AppleGameCenterAccountProvider.h"
#include "Kavo/Features/Accounts/AppleSignIn/AppleSignInAccountProvider.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAuthConfig.h"
#include "Kavo/Features/Accounts/GooglePlayGames/GooglePlayGamesAccountProvider.h"
#include "Kavo/Features/Accounts/Restore/AutoRestoreSkipStore.h"

namespace Kavo::Features::Accounts {

void AccountsFeatureInstaller::Install(ContainerBuilder& builder) {
    builder.Register<AutoRestoreSkipStore>(Lifetime::Singleton);
    // One dialog serves as the adapter for both Google and Facebook.
    builder.Register<AccountNameDialog>(Lifetime::Singleton).As<IGoogleSignInAdapter, IFacebookSdkGateway>();
    builder.Register<FacebookAuthConfig>(Lifetime::Singleton);
    builder.Register<AppleSignInAdapterStub>(Lifetime::Singleton).As<IAppleSignInAdapter>();

    // AutoLinkAccountsController tries these ways to sign in in this order.
    builder.Register<AppleGameCenterAccountProvider>(Lifetime::Singleton).As<IAccountProvider>();
    // Also registered under its own type, for code that needs ProfileName() or FacebookUserId().
    builder.Register<FacebookAccountProvider>(Lifetime::Singleton).As<IAccountProvider, FacebookAccountProvider>();
    builder.Register<AppleSignInAccountProvider>(Lifetime::Singleton).As<IAccountProvider>();
    builder.Register<GooglePlayGamesAccountProvider>(Lifetime::Singleton).As<IAccountProvider>();
    builder.Register<GoogleSignInAccountProvider>(Lifetime::Singleton).As<IAccountProvider>();
}

void AccountPlatformsInstaller::Install(ContainerBuilder& builder) const {
    builder.Register<PendingRestoreAccount>(Lifetime::Singleton);
    builder.Register<GameCenterAdapterStub>(Lifetime::Singleton).As<IGameCenterAdapter>();
    builder.Register<GameCenterAuthentication>(Lifetime::Singleton);
    // Made here because it needs the player's name; with an empty one, Play Games counts as not
    // supported.
    builder.RegisterInstance(Make<NamedPlayGamesPlayer>(PlayGamesPlayer)).As<IGooglePlayGamesAdapter>();
}

}  // namespace Kavo::Features::Accounts
