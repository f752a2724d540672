/*
 * Checks how pauses and resumes travel from the window through ApplicationStateMonitor, and from
 * there through the simulated one, to listeners. The first test fixes how long the app is held and
 * that failing listeners don't stop the others; the second that a simulated pause stops game time
 * and a real one still gets through. The effects are expected within the calls themselves, so no
 * frame is run between steps.
 */
#include <gmock/gmock.h>

#include "Engine/Host/Window.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/ApplicationState/SimulatedApplicationStateMonitor.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::SizeIs;

namespace {

// Its SaveAsync() ends when the test completes Saved, or throws Error.
struct Saver : Object {
    explicit Saver(std::exception_ptr error = nullptr) : Error(std::move(error)) {}
    // Not a coroutine, so Error is thrown before a task exists. That is the case which
    // PauseEvent::Raise() has to report.
    Task<> SaveAsync() {
        if (Error) {
            std::rethrow_exception(Error);
        }
        return Saved.Task();
    }
    std::exception_ptr Error;
    CompletionSource<> Saved;
};

}  // namespace

TEST(ApplicationStateTests, HoldsTheAppUntilEverybodyHasSaved) {
    TestGame game;
    auto monitor = Make<ApplicationStateMonitor>();
    std::vector<std::string> told;
    auto failing = monitor->ApplicationPause().Subscribe([] { throw InvalidOperationError("Not now."); });
    auto paused = monitor->ApplicationPause().Subscribe([&] { told.push_back("paused"); });
    auto resumed = monitor->ApplicationResume().Subscribe([&] { told.push_back("resumed"); });
    auto broken = Make<Saver>(std::make_exception_ptr(InvalidOperationError("The disk is full.")));
    auto first = Make<Saver>();
    auto second = Make<Saver>();
    std::vector<Subscription> saving;
    for (const auto& saver : {broken, first, second}) {
        saving.push_back(monitor->ApplicationPauseAsync().Subscribe(saver.get(), &Saver::SaveAsync));
    }

    auto& window = Window::Current();
    window.Pause();
    EXPECT_THAT(told, ElementsAre("paused"));
    // One from the pause listener that throws, one from `broken`.
    EXPECT_THAT(game.TakeErrors(), SizeIs(2)) << "Neither failure keeps the others from saving.";
    first->Saved.TryComplete();
    // Each task has its own hold, so the app stays held for `second`.
    EXPECT_TRUE(window.IsSuspendHeld());
    second->Saved.TryComplete();
    EXPECT_FALSE(window.IsSuspendHeld());
    window.Resume();
    EXPECT_THAT(told, ElementsAre("paused", "resumed"));
    monitor->Dispose();
}

TEST(ApplicationStateTests, APauseCanBeSimulated) {
    TestGame game;
    auto monitor = Make<ApplicationStateMonitor>();
    auto simulated = Make<SimulatedApplicationStateMonitor>(monitor);
    std::vector<std::string> told;
    auto paused = simulated->ApplicationPause().Subscribe([&] { told.push_back("paused"); });
    auto resumed = simulated->ApplicationResume().Subscribe([&] { told.push_back("resumed"); });

    // Differs from the usual 1, so a resume that set 1 instead of the earlier value would fail the
    // test.
    game.Loop.SetTimeScale(0.5f);
    simulated->SimulateResume();
    simulated->SimulatePause();
    // Has no effect. If it did, it would remember the time scale 0, and the resume would leave the
    // game standing.
    simulated->SimulatePause();
    EXPECT_EQ(game.Loop.TimeScale(), 0);
    simulated->SimulateResume();
    EXPECT_EQ(game.Loop.TimeScale(), 0.5f);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("paused", "resumed"));

    Window::Current().Pause();
    EXPECT_THAT(told, ElementsAre("paused"));
    Window::Current().Resume();
    simulated->Dispose();
    monitor->Dispose();
}

}  // namespace Kavo::Core
