/*
 * Takes each message that the engine's console announces and logs it under "Engine", from
 * Created() until Dispose().
 */
#include "Kavo/Core/Logging/EngineDebugLogForwarder.h"

#include "Kavo/Core/Logging/EngineConsoleTarget.h"

namespace Kavo::Core {

static const ClassLogger Log("Engine");

void EngineDebugLogForwarder::Created() {
    Object::Created();
    _written = Console::Written().Subscribe(this, &EngineDebugLogForwarder::OnWritten);
    // Holding this keeps the engine off the terminal; Dispose() gives it back.
    _terminal = Console::LeaveTerminal();
}

void EngineDebugLogForwarder::Dispose() {
    _written.Reset();
    _terminal.Reset();
}

void EngineDebugLogForwarder::OnWritten(const std::string& message, const std::string& stack, Console::Level level) {
    // A marked message came out of the log through EngineConsoleTarget. Taking it would log the
    // same line again.
    if (message.find(EngineConsoleTarget::Marker) != std::string::npos) {
        return;
    }
    using enum Annalo::LogLevel;
    // The stack follows on a line of its own, and an empty one adds no line break.
    Log->Log(level == Console::Level::Error     ? Error
             : level == Console::Level::Warning ? Warn
                                                : Info,
             stack.empty() ? message : message + "\n" + stack);
}

}  // namespace Kavo::Core
