#pragma once

namespace App {

// The logic of those pages of the Styles scene that need services: transitions, popups, the spotlight. Installed where
// the pages are loaded.
struct ScreenPagesInstaller {
    void Install(ContainerBuilder& builder);
};

// The logic of the pages for flights and for sounds.
struct FlightPageInstaller {
    void Install(ContainerBuilder& builder);
};
struct SoundPageInstaller {
    void Install(ContainerBuilder& builder);
};
// The logic of the page for the player's balances.
struct EconomyPageInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
