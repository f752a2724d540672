#pragma once

#include <string>
#include <vector>

namespace App {

// What the command line asks for.
struct Options {
    bool IsHelp = false;
    bool IsHeadless = false;
    // How long a headless run lasts, on its own clock.
    double Seconds = 1;
    // Where the last picture goes; empty for none.
    std::string Screenshot;
    int Width = 540;
    int Height = 960;
    // A scene to show instead of the game.
    std::string Scene;
    // A link that the game was opened with.
    std::string Link;
    // Where the game's servers are, with a "/" at its end; empty for the development back end.
    std::string Server;
    // The player who is signed in with Play Games; empty for nobody.
    std::string PlayGamesPlayer;
    // Whether there is the developers' panel.
    bool HasCheats = false;
    // Whether a program may play the game, and through which port; 0 takes a free one.
    bool IsAutomated = false;
    int AutomationPort = 8195;
    // The address on which the automation server listens. Whoever can reach it can wipe the player's data.
    std::string AutomationHost = "127.0.0.1";

    // Throws ArgumentError for what it doesn't know.
    static Options Parse(const std::vector<std::string>& arguments);
    static const char* Help();
};

}  // namespace App
