/*
 * Checks that analytics events survive a pause, restarts and a silent server. The back end keeps
 * what it receives in client-event-stream/latest.json, Arrived() reads the names from there, and
 * the tests step the game until an upload is due.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Base/Files.h"
#include "Engine/Host/Window.h"

namespace App {

using testing::Contains;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Runs the whole game and reads which events arrive at the back end.
class AnalyticsTests : public testing::Test {
protected:
    // Empty until the first upload has made the file, which is what IsEmpty() asks for below.
    std::vector<std::string> Arrived() const {
        const auto file = _app.Backend.Folder.Path / "client-event-stream/latest.json";
        std::vector<std::string> names;
        if (Files::Exists(file)) {
            const auto collected = Json::Parse(Files::Read(file));
            for (const auto& event : collected.at("Events").as_array()) {
                names.emplace_back(event.at("event_name").as_string());
            }
        }
        return names;
    }

    TestApp _app;
    TestGame& _game = _app.Game;
};

TEST_F(AnalyticsTests, WhatPlayersDoArrivesWithTheNextUpload) {
    _game.Step(11);
    EXPECT_THAT(Arrived(), IsSupersetOf({"APP_LOAD_STARTED", "UI_IMPRESSION", "APP_LOAD_FINISHED"}));
    // A paused app may be ended by the system, so the events are sent at once.
    Window::Current().Pause();
    _game.Step(0.1);
    Window::Current().Resume();
    EXPECT_THAT(Arrived(), Contains("END_SESSION"));
}

TEST_F(AnalyticsTests, RestartsLoseNothingWhileTheServerIsSilent) {
    _game.Step(1);
    _app.Backend.Server->Fail({.path = "/client-event-stream", .calls = 1000, .seconds = -1});
    for (int turn = 0; turn < 10; turn++) {
        _app.Restart();
        // Turns of 1 to 10 seconds let the restarts fall at different moments of an upload.
        _game.Step(1 + turn);
    }
    EXPECT_THAT(Arrived(), IsEmpty());
    _app.Backend.Server->ForgetFailures();
    _game.Step(20);
    const auto names = Arrived();
    // The first start and ten restarts make 11: fewer would be a lost event, more one counted
    // twice.
    EXPECT_EQ(std::ranges::count(names, "APP_LOAD_STARTED"), 11);
    EXPECT_EQ(std::ranges::count(names, "APP_LOAD_FINISHED"), 11);
}

}  // namespace App
