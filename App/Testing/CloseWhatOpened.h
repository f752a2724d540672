#pragma once

#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Screen.h"

namespace App {

// Collects the reward or closes the popup that the lobby shows by itself, as a player would. False if there is none.
// A new popup of this kind adds its button here, and in `tap_away` of Scripts/round if that doesn't know its name yet.
inline bool CloseWhatOpened(TestGame& game) {
    for (const auto* button : {"ClaimButton", "kavo-ui-popup-momentum/_closeButton",
                               "kavo-ui-popup-disconnect-error/_gotItButton", "kavo-ui-popup-invite/_closeButton"}) {
        const auto object = game.World->Find(button);
        if (object && object->IsActiveInHierarchy() && Screen::Current().PointOf(*object).Y > 0) {
            game.Tap(button);
            return true;
        }
    }
    return false;
}

}  // namespace App
