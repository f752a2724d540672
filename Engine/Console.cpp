/*
 * Prints a line to standard error at once, on the thread that wrote it, and hands it to the
 * listeners on the main thread: directly if it was written there, else through the main queue.
 */
#include "Engine/Console.h"

#include <cstdio>

namespace Engine {

Event<std::string, std::string, Console::Level>& Console::Written() {
    static Event<std::string, std::string, Level> written;
    return written;
}

static std::atomic<bool> isOnTerminal = true;

Subscription Console::LeaveTerminal() {
    isOnTerminal = false;
    return Subscription([] { isOnTerminal = true; });
}

bool Console::IsOnTerminal() {
    return isOnTerminal;
}

void Console::Write(Level level, std::string text, std::string stack) {
    // Indexed by Level, so it has to keep the order of that enum.
    constexpr const char* Marks[] = {"", "Warning: ", "Error: "};
    if (isOnTerminal) {
        std::fprintf(stderr, "%s%s%s%s\n", Marks[static_cast<std::size_t>(level)], text.c_str(),
                     stack.empty() ? "" : "\n", stack.c_str());
    }
    // What a listener writes isn't raised again, or it would go on for ever.
    static thread_local bool isRaising = false;
    auto raise = [level, text = std::move(text), stack = std::move(stack)] {
        // This runs only on the main thread, so one flag covers the lines of all threads.
        if (!std::exchange(isRaising, true)) {
            RunReporting([&] { Written().Raise(text, stack, level); });
            isRaising = false;
        }
    };
    if (MainQueue::IsMainThread()) {
        raise();
    } else {
        PostToMain(std::move(raise));
    }
}

}  // namespace Engine
