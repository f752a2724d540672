#pragma once

#include "Kavo/Core/Controllers/SuspendableViewController.h"

namespace Kavo::Features::Settings {

// The settings, as the lobby shows them. There are none yet, so it is over at once.
class SettingsLobbyPopupController final : public SuspendableViewController<> {
private:
    void OnStart() override {
        SuspendableViewController::OnStart();
        CloseAtOnce();
    }
};

}  // namespace Kavo::Features::Settings
