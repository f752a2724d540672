#pragma once

#include <functional>
#include <string>

#include "Engine/Host/RunningGame.h"

namespace Engine {

struct HostOptions {
    std::string Title;
    // Of the window or of the picture, in pixels.
    int Width = 540;
    int Height = 960;
    std::string Link;
    // Receives the links of further starts of the program, which the window then raises; null for none.
    Ref<RunningGame> Running;
    // Runs without a display, for `Seconds` on a clock of its own.
    bool IsHeadless = false;
    double Seconds = 1;
    // Makes a headless run as fast as one in a window, and lets it run until it is told to end.
    bool KeepsRealTime = false;
    // A file for the last picture, as PNG; headless only.
    std::string Screenshot;
};

// Runs the engine around a game until its window closes. `start` begins the game inside the first frame and returns
// what to dispose at the end; then frames go on until its tasks have ended, 3 s at most. What `start` throws ends the
// run and is thrown, as is what the window quits with. A headless run fails in the end if errors were written
// meanwhile.
void RunHost(const HostOptions& options, const std::function<Ref<Object>()>& start);

}  // namespace Engine
