/*
 * Drives the scheduler with a stepped game clock and compares the scopes that its job receives
 * with the expected ones. The job writes each scope as text, and After moves the time on and hands
 * over what was written since the last call.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/FeatureManager/FeatureSyncScheduler.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

class FeatureSyncSchedulerTests : public testing::Test {
protected:
    // Ends the periodic loop and the subscriptions before the members that they use are destroyed.
    ~FeatureSyncSchedulerTests() override { _scheduler->Dispose(); }

    void Start() {
        // A full scope becomes "all", a feature "a ", and two events of it "a:1 a:2 ". Each sync
        // adds one item, so the number of items is the number of syncs.
        _scheduler->Start([this](FeatureSyncScope scope, CancellationToken token) {
            std::string synced = scope.IsFull() ? "all" : "";
            for (const auto& key : scope.FeatureKeys.value_or(OrderedSet<std::string>())) {
                synced += key + " ";
            }
            for (const auto& [key, ids] : scope.EventIds.value_or(FeatureEvents())) {
                for (const auto& id : ids) {
                    synced += key + ":" + id + " ";
                }
            }
            _synced.push_back(synced);
            // The sync stays busy for this long, which lets a test raise something while it is
            // running.
            return Delay(_secondsASync, std::move(token));
        });
    }
    // The exchange empties the list, so each expectation sees only its own stretch of time.
    std::vector<std::string> After(double seconds) {
        _game.Step(seconds);
        return std::exchange(_synced, {});
    }

    TestGame _game;
    const Ref<TestRoomProgress> _room = Make<TestRoomProgress>();
    const Ref<ApplicationStateMonitor> _application = Make<ApplicationStateMonitor>();
    const Ref<TestLogin> _login = Make<TestLogin>();
    const Ref<FeatureSyncScheduler> _scheduler = Make<FeatureSyncScheduler>(_game.Clock, _room, _application, _login);
    std::vector<std::string> _synced;
    double _secondsASync = 0.5;
};

TEST_F(FeatureSyncSchedulerTests, AsksOnlyOnceThePlayersRoomIsKnown) {
    _room->Number = 0;
    Start();
    EXPECT_THAT(After(1), IsEmpty());
    _room->Number = 2;
    EXPECT_THAT(After(0.1), ElementsAre("all"));
}

TEST_F(FeatureSyncSchedulerTests, SyncsEverythingEveryFiveMinutesAndOnChanges) {
    _scheduler->RequestRefresh("a", RefreshMode::Enforce);
    EXPECT_THAT(After(2), IsEmpty()) << "It hasn't started.";
    Start();
    // A step of 0 begins the first sync without finishing it, so the resume that follows meets a
    // running one and queues another.
    EXPECT_THAT(After(0), ElementsAre("all"));
    _application->ApplicationResume().Raise();
    EXPECT_THAT(After(30), ElementsAre("all")) << "The first was still running.";
    // The last full sync is about 30 seconds old, which is still fresh, so this resume is ignored.
    _application->ApplicationResume().Raise();
    EXPECT_THAT(After(5), IsEmpty());
    _room->RoomChanged().Raise();
    // The room change starts the five minutes anew. Nothing more is due within 299 seconds, and
    // the next two seconds pass the mark of 300.
    EXPECT_THAT(After(299), ElementsAre("all"));
    EXPECT_THAT(After(2), ElementsAre("all"));
    EXPECT_THAT(After(61), IsEmpty());
    // The last full sync is now more than 60 seconds old, so a resume counts again.
    _application->ApplicationResume().Raise();
    EXPECT_THAT(After(1), ElementsAre("all"));
    _scheduler->Dispose();
    _room->RoomChanged().Raise();
    _scheduler->RequestRefresh("a", RefreshMode::Enforce);
    EXPECT_THAT(After(301), IsEmpty());
}

TEST_F(FeatureSyncSchedulerTests, ALoginThatSucceedsAtLastBringsEverything) {
    const auto error = std::make_exception_ptr(IoError("no server"));
    _login->Fail(error);
    Start();
    EXPECT_THAT(After(1), ElementsAre("all"));
    _login->Succeed("anna");
    EXPECT_THAT(After(1), ElementsAre("all"));
    // No failure came before this success, so it has nothing to make up for.
    _login->Succeed("anna");
    EXPECT_THAT(After(1), IsEmpty()) << "What waited for the login has been synced.";
    _login->Fail(error);
    EXPECT_THAT(After(1), IsEmpty());
    _login->Succeed("anna");
    EXPECT_THAT(After(1), ElementsAre("all"));
}

TEST_F(FeatureSyncSchedulerTests, WhatFeaturesAskForGoesTogether) {
    Start();
    EXPECT_THAT(After(1), ElementsAre("all"));
    _scheduler->RequestRefresh("a", RefreshMode::Default);
    // The wait also lets the full sync grow older than 60 seconds, without which the requests
    // below would be ignored.
    EXPECT_THAT(After(61), IsEmpty()) << "All were just synced.";
    _scheduler->RequestRefresh("a", "1", RefreshMode::Default);
    _scheduler->RequestRefresh("a", "2", RefreshMode::Default);
    // An empty key is dropped even when enforced.
    _scheduler->RequestRefresh("", "2", RefreshMode::Enforce);
    EXPECT_THAT(After(3), ElementsAre("a:1 a:2 "));
    _scheduler->RequestRefresh("a", "1", RefreshMode::Default);
    EXPECT_THAT(After(3), IsEmpty());
    // The enforced event is merged into a sync of whole features because "b" is pending as a
    // feature. The request for event "1" of "b" adds nothing, and "a" comes last because it is
    // added when the work is taken.
    _scheduler->RequestRefresh("a", "1", RefreshMode::Enforce);
    _scheduler->RequestRefresh("b", RefreshMode::Default);
    _scheduler->RequestRefresh("b", "1", RefreshMode::Default);
    EXPECT_THAT(After(3), ElementsAre("b a "));
    _scheduler->RequestRefresh("b", RefreshMode::Default);
    EXPECT_THAT(After(3), IsEmpty());
    _scheduler->RequestRefresh("b", RefreshMode::Enforce);
    // The room change begins a full sync at once, which takes the collected request with it, so
    // "b" isn't synced separately.
    _room->RoomChanged().Raise();
    EXPECT_THAT(After(3), ElementsAre("all"));
}

TEST_F(FeatureSyncSchedulerTests, AFailedSyncIsNotTheLast) {
    const Annalo::CapturedLog log;
    _scheduler->Start([this](FeatureSyncScope, CancellationToken) {
        _synced.emplace_back("failing");
        return FailedTask(std::make_exception_ptr(IoError("no server")));
    });
    // The failures come at 0 and 300 seconds: a failed sync isn't repeated at once, but the
    // periodic one still follows. Each leaves one line in the log.
    EXPECT_THAT(After(301), ElementsAre("failing", "failing"));
    EXPECT_EQ(log.Lines().size(), 2u);
}

}  // namespace Kavo::Core
