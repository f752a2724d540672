/*
 * Checks that lines from a worker and from the main thread both reach a listener on the main one,
 * even though it writes and throws itself.
 */
#include "Engine/Console.h"

#include <gmock/gmock.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

TEST(ConsoleTests, ListenersHearEveryThreadOnTheMainOne) {
    TestGame game;
    const CapturedErrors errors;
    std::vector<std::string> heard;
    auto listening = Console::Written().Subscribe([&](const std::string& text, const std::string& stack, auto level) {
        EXPECT_TRUE(MainQueue::IsMainThread());
        heard.push_back(text + stack + std::to_string(static_cast<int>(level)));
        Console::Info("a listener's own line must not come back to it");
        throw IoError("no listener stops the game");
    });
    Forget(Workers::Run([] { Console::Write(Console::Level::Error, "worker", " at Read()"); }));
    Workers::WaitUntilQuiet();
    Console::Warning("main");
    game.StepFrame();
    // The main thread's line is raised at once, while the worker's waits for StepFrame(). The
    // digit is the level.
    EXPECT_THAT(heard, testing::ElementsAre("main1", "worker at Read()2"));
    // One IoError for each of the two lines.
    EXPECT_EQ(TestGame::TakeErrors().size(), 2u);
}

}  // namespace Engine
