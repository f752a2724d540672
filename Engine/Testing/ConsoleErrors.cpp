#include <gtest/gtest.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/Console.h"

namespace Engine {

namespace {

// Errors on the console fail the test. If a log has taken over the console's lines, the log reports them instead.
class ConsoleErrors : public testing::Environment {
    void SetUp() override {
        _written = Console::Written().Subscribe([](const std::string& text, const std::string&, Console::Level level) {
            if (level == Console::Level::Error && Console::IsOnTerminal()) {
                CapturedErrors::Report("ERROR|Engine|" + text);
            }
        });
    }
    void TearDown() override { _written.Reset(); }

    Subscription _written;
};

const auto* const errors = testing::AddGlobalTestEnvironment(new ConsoleErrors());

}  // namespace

}  // namespace Engine
