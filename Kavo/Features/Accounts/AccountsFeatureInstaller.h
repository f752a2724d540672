#pragma once

namespace Kavo::Features::Accounts {

// All ways to sign in, and how the player's account is linked with them.
struct AccountsFeatureInstaller {
    void Install(ContainerBuilder& builder);
};

// What of it lasts as long as the process, for the root scope.
struct AccountPlatformsInstaller {
    // Who is signed in with Play Games; empty for nobody.
    std::string PlayGamesPlayer;

    void Install(ContainerBuilder& builder) const;
};

}  // namespace Kavo::Features::Accounts
