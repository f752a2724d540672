/*
 * Passes log entries to the engine's console, with the marker in front and the level reduced to
 * the three that the console knows.
 */
#include "Kavo/Core/Logging/EngineConsoleTarget.h"

#include "Engine/Console.h"

namespace Kavo::Core {

void EngineConsoleTarget::Write(const Annalo::Entry& entry, const Annalo::IFormatter& formatter) {
    using enum Annalo::LogLevel;
    // Levels above Error show as errors, and those below Warn as information.
    const auto level = entry.Level >= Error  ? Console::Level::Error
                       : entry.Level == Warn ? Console::Level::Warning
                                             : Console::Level::Info;
    Console::Write(level, std::string(Marker) + " " + Format(entry, formatter));
}

void EngineConsoleTarget::Write(std::string_view) {
    throw NotSupportedError("The engine's console takes entries, not texts.");
}

}  // namespace Kavo::Core
