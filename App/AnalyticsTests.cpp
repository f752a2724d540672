#include <gmock/gmock.h>

#include "App/RootLifetimeScope.h"
#include "App/Testing/TestBackend.h"
#include "Base/Files.h"
#include "Engine/Host/Window.h"
#include "Engine/Testing/TestGame.h"

namespace App {

using testing::Contains;
using testing::IsEmpty;
using testing::IsSupersetOf;

// The whole game, and what the back end hears of it.
class AnalyticsTests : public testing::Test {
protected:
    ~AnalyticsTests() override { _root->Dispose(); }

    void Tap(const char* path) {
        _game.Tap(path);
        _game.Step(1);
    }
    std::vector<std::string> Arrived() const {
        const auto file = _backend.Folder.Path / "client-event-stream/latest.json";
        std::vector<std::string> names;
        if (Files::Exists(file)) {
            const auto collected = Json::Parse(Files::Read(file));
            for (const auto& event : collected.at("Events").as_array()) {
                names.emplace_back(event.at("event_name").as_string());
            }
        }
        return names;
    }

    TestGame _game;
    const TestBackend _backend;
    Ref<RootLifetimeScope> _root = Make<RootLifetimeScope>(_backend.Server->Url());
};

TEST_F(AnalyticsTests, WhatPlayersDoArrivesWithTheNextUpload) {
    _game.Step(11);
    EXPECT_THAT(Arrived(), IsSupersetOf({"APP_LOAD_STARTED", "UI_IMPRESSION", "APP_LOAD_FINISHED"}));
    // Leaving may be the end: it waits for nothing.
    Window::Current().Pause();
    _game.Step(0.1);
    Window::Current().Resume();
    EXPECT_THAT(Arrived(), Contains("END_SESSION"));
}

TEST_F(AnalyticsTests, RestartsLoseNothingWhileTheServerIsSilent) {
    _game.Step(1);
    _backend.Server->Fail({.path = "/client-event-stream", .calls = 1000, .seconds = -1});
    for (int turn = 0; turn < 10; turn++) {
        Tap("PlainLobby/_optionsButton");
        Tap("PlainPopup/_restartButton");
        _game.Step(turn);
    }
    EXPECT_THAT(Arrived(), IsEmpty());
    _backend.Server->ForgetFailures();
    _game.Step(20);
    const auto names = Arrived();
    EXPECT_EQ(std::ranges::count(names, "APP_LOAD_STARTED"), 11);
    EXPECT_EQ(std::ranges::count(names, "APP_LOAD_FINISHED"), 11);
}

}  // namespace App
