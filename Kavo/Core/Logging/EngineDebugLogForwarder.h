#pragma once

#include "Engine/Console.h"

namespace Kavo::Core {

// Brings what the engine says into the log. While it listens, the engine leaves the terminal to the log, so that each
// line stands there once.
class EngineDebugLogForwarder : public Object {
public:
    void Created() override;
    void Dispose() override;

private:
    void OnWritten(const std::string& message, const std::string& stack, Console::Level level);

    Subscription _written;
    Subscription _terminal;
};

}  // namespace Kavo::Core
