#pragma once

namespace Kavo::Features::Accounts {

// Registers all ways to sign in.
struct AccountsFeatureInstaller {
    void Install(ContainerBuilder& builder);
};

// For the root scope: registers the parts of the sign-ins that outlive restarts of the app.
struct AccountPlatformsInstaller {
    // Who is signed in with Play Games; empty for nobody.
    std::string PlayGamesPlayer;

    void Install(ContainerBuilder& builder) const;
};

}  // namespace Kavo::Features::Accounts
