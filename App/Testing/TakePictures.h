#pragma once

#include <cstdlib>

#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Screen.h"

namespace App {

// With KAVO_PICTURES set to a folder, the game is seen there as it is now: on a usual phone, a tall one and a tablet.
inline void TakePictures(TestGame& game, const std::string& name) {
    if (const char* folder = std::getenv("KAVO_PICTURES")) {
        auto& screen = Engine::Screen::Current();
        const auto size = screen.Size();
        for (const auto& [device, pixels] :
             {std::pair("", size), {"-tall", Vector2(1080, 2520)}, {"-tablet", Vector2(1620, 2160)}}) {
            screen.SetSize(pixels);
            game.StepFrame();
            Files::Write(folder + ("/" + name + device + ".png"), game.Screenshot());
        }
        screen.SetSize(size);
    }
}

}  // namespace App
