#pragma once

#include <string>

#include "Base/Event.h"

namespace Engine {

using namespace Base;

// The log of the game: standard error, and whoever listens to Written (log forwarding, the console tab). Any thread may
// write; Written is raised on the main one.
class Console {
public:
    enum class Level : std::uint8_t { Info, Warning, Error };

    // `stack` tells where the text comes from; empty if that isn't known.
    static void Write(Level level, std::string text, std::string stack = {});
    static void Info(std::string text) { Write(Level::Info, std::move(text)); }
    static void Warning(std::string text) { Write(Level::Warning, std::move(text)); }
    static void Error(std::string text) { Write(Level::Error, std::move(text)); }

    // Writes nothing to standard error while this is held, by a listener that shows the lines there.
    [[nodiscard]] static Subscription LeaveTerminal();
    static bool IsOnTerminal();

    // Text, stack, level.
    static Event<std::string, std::string, Level>& Written();
};

}  // namespace Engine
