/*
 * Tests that one RunningGame at a time holds a folder, and that links reach it from threads that
 * play the other starts of the program. A flock belongs to the opened file and not to the process,
 * so two objects in one process exclude each other as two processes would.
 */
#include <gmock/gmock.h>

#include <thread>

#include "Base/Errors.h"
#include "Base/Testing/TestFolder.h"
#include "Engine/Host/Host.h"
#include "Engine/Host/Window.h"

namespace Engine {

using testing::ElementsAre;
using testing::IsEmpty;

class RunningGameTests : public testing::Test {
protected:
    Ref<RunningGame> Start(const std::optional<std::string>& link, double patience = 60) const {
        return RunningGame::Begin(_folder.Path, link, std::chrono::duration<double>(patience));
    }

    const TestFolder _folder;
};

TEST_F(RunningGameTests, ItHearsTheLinksOfLaterStarts) {
    const auto running = Start("kavoplay://a");
    // Without a link there is nothing to hand over, so this start can just wait for the lock, and
    // a patience of 0 ends that.
    EXPECT_THROW(Start(std::nullopt, 0), InvalidOperationError);
    std::vector<std::string> links;
    Subscription activated;
    std::thread others;
    RunHost({.Running = running, .IsHeadless = true, .KeepsRealTime = true}, [&] {
        activated = Window::Current().LinkActivated.Subscribe([&](const std::string& link) {
            links.push_back(link);
            if (links.size() == 2) {
                Window::Current().Quit();
            }
        });
        others = std::thread([&] {
            for (const auto* link : {"", "kavoplay://a", "kavoplay://b"}) {
                EXPECT_FALSE(Start(link)) << link;
            }
        });
        return Make<Object>();
    });
    others.join();
    // The empty link raises no event. The running game got its lock without sending, so a later
    // start with the same link isn't taken for its own.
    EXPECT_THAT(links, ElementsAre("kavoplay://a", "kavoplay://b"));
}

TEST_F(RunningGameTests, WhoeverMeetsAnEndingOneTakesItsPlace) {
    auto ending = Start("");
    Ref<RunningGame> next;
    std::thread start([&] { next = Start("kavoplay://a"); });
    // Time for the other start to write its link into the pipe before the lock comes free.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    ending = nullptr;
    start.join();
    ASSERT_TRUE(next);
    EXPECT_THAT(next->TakeLinks(), IsEmpty()) << "It was opened with its own.";

    std::thread later([&] { EXPECT_FALSE(Start("kavoplay://a")); });
    std::vector<std::string> links;
    while (links.empty()) {
        links = next->TakeLinks();
    }
    later.join();
    EXPECT_THAT(links, ElementsAre("kavoplay://a"));
}

}  // namespace Engine
