#pragma once

#include <cstdlib>

#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Screen.h"

namespace App {

// If KAVO_PICTURES names a folder, saves pictures of the game there: as a usual phone, a tall one and a tablet show it.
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
