#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Lobby/AppIdleState.h"
#include "Kavo/Features/Saga/ICameraLookAround.h"

namespace App {

using namespace Kavo;

// The lobby of the whole game.
class LobbyTests : public testing::Test {
protected:
    LobbyTests() { _game.Step(3); }

    void Enter(LobbyScreenState state) {
        _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{state}});
        _game.Step(4);
    }
    bool Shows(std::string_view path) const {
        const auto object = _game.World->Find(path);
        return object && object->IsActiveInHierarchy();
    }
    // Transitions are kept once they were seen.
    std::size_t Components() const {
        const auto places = _app.Resolve<UIPlaceholder>();
        return places->ScreensContainer->AllInChildren<Component>(true).size() +
               places->PopupsContainer->AllInChildren<Component>(true).size();
    }
    bool IsIdle() const { return _app.Resolve<IAppIdleState>()->IsIdle(); }

    TestApp _app;
    TestGame& _game = _app.Game;
};

TEST_F(LobbyTests, SaysWhyThePlayerComes) {
    const struct {
        LobbyScreenState State;
        const char* Popup;
    } cases[] = {
        {LobbyScreenState::Idle, nullptr},
        {LobbyScreenState::AfterFinishRound, nullptr},
        {LobbyScreenState::AfterRoundExitWithoutResults, TestApp::RoundPopup},
        {LobbyScreenState::AfterRoundError, "kavo-ui-generic-error-popup"},
        {LobbyScreenState::AfterRoundConnectionLost, "kavo-ui-popup-disconnect-error"},
    };
    for (const auto& [state, popup] : cases) {
        SCOPED_TRACE(Enums::Name(state));
        Enter(state);
        EXPECT_TRUE(_app.IsInLobby());
        EXPECT_EQ(IsIdle(), !popup);
        if (popup) {
            EXPECT_TRUE(Shows(popup));
        }
    }
}

TEST_F(LobbyTests, WhatStandsBeforeTheIslandMakesWayToLookAround) {
    const auto camera = _app.Resolve<Features::Saga::ICameraLookAround>();
    const auto play = _game.World->Find(TestApp::Lobby + std::string("/_playButtonWidgetView"));
    const auto place = play->Get<RectTransform>()->AnchoredPosition();
    camera->OnLookAroundBegan().Raise();
    _game.Step(0.1);
    camera->OnLookAroundBegan().Raise();
    _game.Step(0.5);
    EXPECT_LT(play->Get<RectTransform>()->AnchoredPosition().Y, place.Y - 500);
    camera->OnLookAroundEnded().Raise();
    _game.Step(0.5);
    EXPECT_EQ(play->Get<RectTransform>()->AnchoredPosition(), place);
}

TEST_F(LobbyTests, VisitsWithPagesAndPopupsLeaveNothingBehind) {
    std::size_t components = 0;
    std::size_t coroutines = 0;
    for (int visit = 0; visit < 10; visit++) {
        Enter(LobbyScreenState::Idle);
        _app.Tap("_bottomPanelView/_storeTab");
        _game.Step(1);
        _app.Tap("_bottomPanelView/_albumTab");
        _game.Step(0.2);
        _app.Tap("_bottomPanelView/_homeTab");
        _game.Step(1);
        _app.Tap("_starBalance/ScaleTarget/_plusButton");
        _game.Step(1);
        _game.Tap("Popup_Saga_Need_Stars/_closeButton");
        _game.Step(1);
        _app.Tap("_playButtonWidgetView");
        _game.Step(2);
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(2);
        if (visit == 1) {
            components = Components();
            coroutines = LiveCoroutines();
        }
    }
    EXPECT_EQ(Components(), components);
    EXPECT_LE(LiveCoroutines(), coroutines);
}

}  // namespace App
