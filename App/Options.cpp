/*
 * Turns the words of the command line into Options, and throws an ArgumentError that names the
 * option at the first thing it can't use. Parse reads the words once from left to right, while
 * Number and ServerUrl check the texts that need a form. Rules between options are checked after
 * the loop, so their order on the command line doesn't matter. If an option is repeated, its last
 * value counts.
 */
#include "App/Options.h"

#include "Base/Uri.h"

namespace App {

static double Number(const std::string& name, const std::string& text) {
    std::size_t used = 0;
    double value = 0;
    try {
        value = std::stod(text, &used);
    } catch (const std::exception&) {
        used = 0;
    }
    // std::stod stops at the first character that it can't read, so "10px" uses 2 of 4 characters
    // and is refused. The negated comparison refuses NaN along with negative numbers, since NaN
    // compares false with everything.
    if (used == 0 || used != text.size() || !(value >= 0)) {
        throw Base::ArgumentError(name, "'" + text + "' is no number");
    }
    return value;
}

static std::string ServerUrl(const std::string& name, std::string text) {
    const auto address = Base::Uri::TryParse(text);
    if (!address || !address->Scheme.starts_with("http")) {
        throw Base::ArgumentError(name, "'" + text + "' is no address like https://server");
    }
    return text.ends_with('/') ? text : text + "/";
}

Options Options::Parse(const std::vector<std::string>& arguments) {
    Options options;
    bool hasSize = false;
    bool hasSeconds = false;
    for (std::size_t i = 0; i < arguments.size(); i++) {
        const auto& name = arguments[i];
        // Moves i on to the value, so the loop goes on behind it. It must be called once per
        // option, since a second call would take another word.
        auto value = [&]() -> const std::string& {
            if (i + 1 == arguments.size()) {
                throw Base::ArgumentError(name, "A value is missing");
            }
            return arguments[++i];
        };
        // Parsing goes on after this, so a wrong option beside --help still throws.
        if (name == "--help") {
            options.IsHelp = true;
        } else if (name == "--headless") {
            options.IsHeadless = true;
        } else if (name == "--seconds") {
            options.Seconds = Number(name, value());
            hasSeconds = true;
        } else if (name == "--screenshot") {
            options.Screenshot = value();
        } else if (name == "--scene") {
            options.Scene = value();
        } else if (name == "--link") {
            options.Link = value();
        } else if (name == "--server") {
            options.Server = ServerUrl(name, value());
        } else if (name == "--play-games") {
            options.PlayGamesPlayer = value();
        } else if (name == "--cheats") {
            options.HasCheats = true;
        } else if (name == "--automation") {
            options.IsAutomated = true;
        } else if (name == "--automation-port") {
            options.IsAutomated = true;
            // The limit comes before the cast, because converting a double that doesn't fit into
            // an int is undefined. 70000 becomes 65536, which the next check refuses, while 65535
            // passes.
            options.AutomationPort = static_cast<int>(std::min(Number(name, value()), 65536.0));
            if (options.AutomationPort > 65535) {
                throw Base::ArgumentError(name, "Ports go up to 65535");
            }
        } else if (name == "--automation-host") {
            options.IsAutomated = true;
            options.AutomationHost = value();
        } else if (name == "--size") {
            const auto& size = value();
            auto cross = size.find('x');
            if (cross == std::string::npos) {
                throw Base::ArgumentError(name, "The size is written like 1080x1920, not '" + size + "'");
            }
            // For "1080x1920" the cross is at 4, which gives "1080" and "1920". In "1080x" the
            // second part is empty, and Number refuses it. Sides above 16384 are cut to that size
            // without an error.
            options.Width = static_cast<int>(std::min(Number(name, size.substr(0, cross)), 16384.0));
            options.Height = static_cast<int>(std::min(Number(name, size.substr(cross + 1)), 16384.0));
            // The cast drops fractions, so a side of 0.5 has become 0 by now.
            if (options.Width < 1 || options.Height < 1) {
                throw Base::ArgumentError(name, "A picture of " + size + " has no pixels");
            }
            hasSize = true;
        } else {
            throw Base::ArgumentError(name, "Unknown option; --help lists them");
        }
    }
    if (!options.Screenshot.empty() && !options.IsHeadless) {
        throw Base::ArgumentError("--screenshot", "Only a headless run writes a picture; add --headless");
    }
    // The flag is needed because --seconds 1 gives the same value as the default.
    if (hasSeconds && !options.IsHeadless) {
        throw Base::ArgumentError("--seconds", "A window stays until it is closed; add --headless");
    }
    // EndToEndEditor is let through because, with automation, main takes this name as the sign to
    // wait for a client instead of loading a scene.
    if (options.IsAutomated && !options.Scene.empty() && options.Scene != "EndToEndEditor") {
        throw Base::ArgumentError("--automation", "Programs play the game, not a scene on its own");
    }
    // Replaces the window's default of 540x960. It asks for the flag and not the numbers, so an
    // explicit --size 540x960 stays.
    if (options.IsHeadless && !hasSize) {
        options.Width = 1080;
        options.Height = 1920;
    }
    return options;
}

// Written by hand beside Parse, so a new option or another default port has to be entered here as
// well.
const char* Options::Help() {
    return "./play [options]\n"
           "  --scene NAME          show a scene on its own, such as Styles\n"
           "  --size WxH            the size of the window or picture in pixels\n"
           "  --link TEXT           open the game with a link, also one that runs\n"
           "  --server URL          play against this server, not the development back end\n"
           "  --play-games NAME     sign in with Play Games; anna has played before\n"
           "  --cheats              with the developers' panel, which the key C opens\n"
           "  --automation          let a program play the game over HTTP, on port 8195\n"
           "  --automation-port N   the same on another port; 0 takes a free one and names it\n"
           "  --automation-host A   the address to listen on, when other machines shall reach it\n"
           "  --headless            run without a display, on a clock of its own\n"
           "  --seconds N           how long a headless run lasts\n"
           "  --screenshot FILE     write what a player would see at its end, as PNG\n"
           "\n"
           "The player's data lies in the folder that KAVO_DATA names, else in ~/.local/share/kavo.\n";
}

}  // namespace App
