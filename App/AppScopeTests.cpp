/*
 * Makes the start of the app fail through a deep link service that throws, and checks that the
 * error is reported once, that the turn ends with it, and that GameRootController starts the app
 * again after a late failure.
 */
#include <gmock/gmock.h>

#include "App/AppScopeController.h"
#include "App/GameRootController.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Features/Accounts/AccountsFeatureInstaller.h"
#include "Kavo/Features/Dev/DeepLinks/IDevDeepLinkService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using namespace Kavo::Features;

namespace {

// Does nothing, but leaves OnAppScopeInitializedAsync() to the derived classes, which fail there.
class IdleLinks : public Object, public Dev::IDevDeepLinkService {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    void OnAppScopeCreated() override {}
    Task<> OnAppDataInitializedAsync(CancellationToken) override { return ReadyTask(); }
};

class BrokenLinks final : public IdleLinks {
public:
    Task<> OnAppScopeInitializedAsync(CancellationToken token) override {
        // Fails a frame later, so the test can see the turn unfinished right after its start.
        co_await NextFrame(token);
        throw IoError("no links");
    }
};

// Lets each start of the app fail at once, but the fifth one after a minute.
class UnsteadyLinks final : public IdleLinks {
public:
    Task<> OnAppScopeInitializedAsync(CancellationToken token) override {
        // Counts before it waits: turns 1 to 4 throw at once, turn 5 after 60 seconds, and later
        // ones at once again.
        co_await Delay(++Turns == 5 ? 60 : 0, token);
        throw IoError("no links");
    }
    int Turns = 0;
};

}  // namespace

TEST(AppScopeTests, AStartThatFailsIsReportedOnceAndEndsTheTurn) {
    TestPopups popups([](ContainerBuilder& builder) {
        builder.Install<AudioSettingsInstaller>();
        builder.Install(Accounts::AccountPlatformsInstaller{});
        builder.Register<BrokenLinks>(Lifetime::Singleton).As<Dev::IDevDeepLinkService>();
    });
    const Annalo::CapturedLog log;
    auto turn = popups.Root->ExecuteAndWaitResultAsync<AppScopeController>();
    EXPECT_FALSE(turn.IsFinished());
    popups.Game.Step(0.5);
    EXPECT_EQ(turn.Status(), TaskStatus::Failed);
    // The log has other errors too, as there is no server.
    EXPECT_THAT(
        log.Lines(),
        testing::Contains("ERROR|AppErrorHandler|Error start AppScopeController --> IOException : no links").Times(1));
}

TEST(AppScopeTests, AFailureAfterALongTimeIsNoRepeatedOne) {
    const Annalo::CapturedLog log;
    TestPopups popups([](ContainerBuilder& builder) {
        builder.Install<AudioSettingsInstaller>();
        builder.Install(Accounts::AccountPlatformsInstaller{});
        builder.Register<UnsteadyLinks>(Lifetime::Singleton).As<Dev::IDevDeepLinkService>();
    });
    // Registered outside the app scope, so one object counts the turns across all restarts.
    const auto links = popups.Resolve<UnsteadyLinks>();
    popups.Root->Execute<GameRootController>();
    popups.Game.Step(10);
    EXPECT_EQ(links->Turns, 5);
    // Passes the minute of turn 5 in a single frame. A failure after so long must lead to a sixth
    // start, which Turns > 5 shows.
    popups.Game.StepFrame(60);
    popups.Game.Step(0.5);
    EXPECT_GT(links->Turns, 5);
}

}  // namespace App
