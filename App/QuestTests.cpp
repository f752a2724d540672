#include <gmock/gmock.h>

#include "App/Testing/CloseWhatOpened.h"
#include "App/Testing/OfferGift.h"
#include "App/Testing/PlayerFixture.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/Lobby/AppIdleState.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/Quest/QuestService.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"

namespace App {

using namespace Kavo;
using namespace Kavo::Features;

namespace {

// Stands for friends who have joined, and whom the lobby tells of once.
struct News final : Object, IAsyncProcessable {
    int Priority() const override { return 1; }
    bool HasPending() const override { return Told == 0; }
    Task<> ProcessAsync(CancellationToken) override {
        Told++;
        return ReadyTask();
    }
    int Told = 0;
};

}  // namespace

// The quests of the development back end, on the lobby of the whole game.
class QuestTests : public testing::Test {
protected:
    QuestTests() {
        _game.Step(2);
        EXPECT_TRUE(RunCommand(*_app.Commands, "setRoom", R"({"room":2})"));
        _game.Step(3);
    }

    // Returns to the lobby as from a round with so many daubs and a bingo.
    void ComeFromRound(int daubs) {
        const auto events = _app.Resolve<IEventBus>();
        events->Publish(Room::GlobalRoundStartedEvent());
        for (int i = 0; i < daubs; i++) {
            events->Publish(Room::GlobalDaubEvent());
        }
        events->Publish(Room::GlobalBingoEvent());
        events->Publish(Room::GlobalRoundEndedEvent());
        events->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
        events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::AfterFinishRound}});
    }
    bool Shows(const std::string& path) const {
        const auto object = _game.World->Find(path);
        return object && object->IsActiveInHierarchy();
    }
    bool StepUntil(const std::function<bool()>& condition, double seconds) {
        for (double time = 0; time < seconds && !condition(); time += 0.1) {
            _game.StepFrame(0.1);
        }
        return condition();
    }
    std::string BarText(const char* label) const {
        const auto text = _game.World->Find(TestApp::Lobby + std::string("/QuestBar"))->AllInChildren<Label>(true);
        const auto found = std::ranges::find_if(text, [&](const auto& each) { return each->Owner().Name() == label; });
        return found == text.end() ? "" : (*found)->Text;
    }
    int StoredCoins() const { return _app.Resolve<SkuSystem::IBalanceService>()->GetBalance(SkuId::Coins); }
    bool IsIdle() const { return _app.Resolve<IAppIdleState>()->IsIdle(); }
    // Plays until a quest's reward can be collected. Meanwhile, the lobby gets a gift to offer, and news to tell.
    Ref<News> FinishQuestWithNews() {
        ComeFromRound(20);
        // The old lobby goes, the new one comes, and is hidden while the bar fills up.
        for (const bool isHidden : {true, false, true}) {
            EXPECT_TRUE(
                StepUntil([&] { return Shows(TestApp::Lobby + std::string("/_coinsBalance")) != isHidden; }, 20));
        }
        const auto news = Make<News>();
        _app.Resolve<IAsyncProcessingQueue>()->Register(news);
        OfferGift(_app);
        EXPECT_TRUE(StepUntil([&] { return Shows("ClaimButton"); }, 30));
        _game.Step(1);
        EXPECT_FALSE(Shows(Gift));
        EXPECT_EQ(news->Told, 0);
        return news;
    }
    // Answers what the lobby opens, until it is idle. Returns false if that takes too long.
    bool ComesToRest() {
        const auto isIdle = [&] {
            CloseWhatOpened(_game);
            return _app.IsInLobby() && IsIdle();
        };
        if (!StepUntil(isIdle, 40)) {
            return false;
        }
        _game.Step(3);
        return true;
    }

    static constexpr auto Ceremony = "QuestRewardsPopup";
    static constexpr auto Gift = "ClaimPopup.prefab";
    TestApp _app{TestPlayer::Regular, "", {"daily_quests", "ovra_momentum"}};
    TestGame& _game = _app.Game;
};

TEST_F(QuestTests, PointsFillTheBarAndQuestsOpenTheirRewards) {
    EXPECT_EQ(BarText("_progressText"), "0/15");
    ComeFromRound(10);
    _game.Step(8);
    EXPECT_EQ(BarText("_progressText"), "10/15");
    EXPECT_TRUE(IsIdle());
    const int before = _app.Coins();

    ComeFromRound(10);
    ASSERT_TRUE(StepUntil([&] { return Shows("ClaimButton"); }, 20));
    EXPECT_EQ(_app.Coins(), before);
    EXPECT_TRUE(Shows(TestApp::Lobby + std::string("/_coinsBalance"))) << "What is collected flies there.";
    _game.Step(1);
    _game.Tap("ClaimButton");
    _game.Step(8);
    EXPECT_EQ(_app.Coins(), before + 1000);
    EXPECT_EQ(_app.Coins(), StoredCoins());
    EXPECT_EQ(BarText("_progressText"), "5/20");
    EXPECT_TRUE(IsIdle());
}

TEST_F(QuestTests, AFinishedChainIsFollowedByAnother) {
    ComeFromRound(200);
    ASSERT_TRUE(StepUntil([&] { return Shows("ClaimButton"); }, 30));
    _game.Step(1);
    _game.Tap("ClaimButton");
    // The popup goes while the rewards of the three quests still leave. What doesn't fly is counted at once.
    const auto missing = [&] {
        return _app.Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins);
    };
    for (int last = missing(); last > 0;) {
        _game.StepFrame(0.02);
        const int before = std::exchange(last, missing());
        EXPECT_LT(before - last, 1000) << "Each reward flies as 15 coins.";
    }
    _game.Step(12);
    EXPECT_EQ(_app.Coins(), StoredCoins());
    const auto quest = _app.Resolve<Quest::IQuestModel>()->ActiveQuest();
    ASSERT_TRUE(quest);
    EXPECT_EQ(quest->Order, 1);
    EXPECT_TRUE(Shows(TestApp::Lobby + std::string("/QuestBar/_dailyQuestBarView")));
    EXPECT_EQ(BarText("_progressText"), "0/20");
}

// The lobby is back behind the ceremony, because the rewards fly to its counters.
TEST_F(QuestTests, WhatTheLobbyHasToOfferComesAfterTheCeremony) {
    const auto news = FinishQuestWithNews();
    _game.Tap("ClaimButton");
    ASSERT_TRUE(StepUntil([&] { return Shows(Gift); }, 10));
    EXPECT_FALSE(Shows(Ceremony));
    EXPECT_EQ(_app.Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins), 5)
        << "The quests' coins have landed, and only the gift's are missing.";
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(news->Told, 1);
    EXPECT_EQ(_app.Coins(), StoredCoins());
}

// The connection gets lost while the quests' coins fly. The rocket still waits until they have landed.
TEST_F(QuestTests, TheRocketDoesNotCoverFlyingCoins) {
    _app.Resolve<SkuSystem::IBalanceService>()->Increase(SkuId::MomentumToken, 10);
    ComeFromRound(20);
    ASSERT_TRUE(StepUntil([&] { return Shows("ClaimButton"); }, 20));
    _game.Step(1);
    _game.Tap("ClaimButton");
    _game.Step(0.5);
    Forget(_app.Resolve<IShowPopupControllerCommand>()->ShowAsync<UI::DisconnectPopupController>());
    ASSERT_TRUE(StepUntil([&] { return Shows("kavo-ui-popup-momentum"); }, 10));
    EXPECT_EQ(_app.Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins), 500)
        << "Only the rocket's own coins are missing.";
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(_app.Coins(), StoredCoins());
}

// The lobby tells its news in a popup before it plays back the round. Behind that, a gift has arrived.
TEST_F(QuestTests, AGiftThatComesWithTheNewsIsCollectedBeforeTheCeremony) {
    struct PopupOfNews final : Object, IAsyncProcessable {
        explicit PopupOfNews(Ref<IShowPopupControllerCommand> showPopup) : _showPopup(std::move(showPopup)) {}
        int Priority() const override { return 1; }
        bool HasPending() const override { return !_isTold; }
        Task<> ProcessAsync(CancellationToken token) override {
            _isTold = true;
            return _showPopup->ShowAsync<UI::DisconnectPopupController>(std::move(token));
        }

    private:
        Ref<IShowPopupControllerCommand> _showPopup;
        bool _isTold = false;
    };
    _app.Resolve<IAsyncProcessingQueue>()->Register(Make<PopupOfNews>(_app.Resolve<IShowPopupControllerCommand>()));
    ComeFromRound(20);
    ASSERT_TRUE(StepUntil([&] { return Shows("_gotItButton"); }, 20));
    _game.Step(1);
    OfferGift(_app);
    _game.Tap("_gotItButton");
    ASSERT_TRUE(StepUntil([&] { return Shows(Gift); }, 5));
    EXPECT_FALSE(StepUntil([&] { return Shows(Ceremony); }, 8));
    _game.Tap("ClaimButton");
    EXPECT_TRUE(StepUntil([&] { return Shows(Ceremony); }, 20));
    EXPECT_FALSE(Shows(Gift));
    ASSERT_TRUE(ComesToRest());
}

// He taps the tab while the lobby comes up.
TEST_F(QuestTests, WhoGoesToAPageAfterARoundCollectsItsRewardsOnceHeIsBack) {
    ComeFromRound(20);
    _app.TapTabOfNextLobby("_friendsTab");
    EXPECT_FALSE(StepUntil([&] { return Shows(Ceremony); }, 20));
    EXPECT_TRUE(IsIdle()) << "Else no purchase would arrive there.";
    _app.Tap("_bottomPanelView/_homeTab");
    EXPECT_TRUE(StepUntil([&] { return Shows(Ceremony); }, 20));
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(_app.Coins(), StoredCoins());
}

// While coins still fly to the new lobby's counters, the player looks at a page, and a gift awaits him when he is back.
TEST_F(QuestTests, TheLobbyTellsItsNewsAfterTheGiftOfAPlayerWhoIsBackFromAPage) {
    const auto news = Make<News>();
    _app.Resolve<IAsyncProcessingQueue>()->Register(news);
    _app.Resolve<Lobby::IPendingRewardAnimations>()->Enqueue(
        {.Animations = {3, {.CollectedSku = SkuExtensions::Create(SkuId::Coins, 100), .RewardId = "earlier"}}});
    _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    _app.TapTabOfNextLobby("_friendsTab");
    _game.Step(0.5);
    OfferGift(_app);
    _app.Tap("_bottomPanelView/_homeTab");
    ASSERT_TRUE(StepUntil([&] { return Shows(Gift); }, 5));
    _game.Step(5);
    EXPECT_TRUE(Shows(Gift));
    EXPECT_EQ(news->Told, 0);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(news->Told, 1);
}

TEST_F(QuestTests, WhoIsTakenAwayFromTheCeremonyGetsWhatTheLobbyHasToOffer) {
    const auto news = FinishQuestWithNews();
    _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    ASSERT_TRUE(StepUntil([&] { return Shows(Gift); }, 10));
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(news->Told, 1);
    EXPECT_EQ(_app.Coins(), StoredCoins());
}

// While the lobby plays back the round's progress, the player may leave, the app may restart, or the connection may get
// lost.
TEST_F(QuestTests, WhateverComesBetweenThePlaybackLeavesALobbyThatWorks) {
    int visit = 0;
    for (double moment = 0.3; moment < 14; moment += 0.5) {
        SCOPED_TRACE(moment);
        ComeFromRound(30);
        _game.Step(moment);
        switch (visit++ % 4) {
            case 0:
                _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
                break;
            case 1:
                _app.Restart();
                break;
            default:
                Forget(_app.Resolve<IShowPopupControllerCommand>()->ShowAsync<UI::DisconnectPopupController>());
        }
        ASSERT_TRUE(ComesToRest());
        EXPECT_EQ(_app.Coins(), StoredCoins());
        _app.Tap("_playButtonWidgetView");
        _game.Step(2);
        ASSERT_TRUE(Shows(TestApp::RoundPopup));
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(1);
    }
}

// The next lobby doesn't play back the round, but its counter still shows all that the player has.
TEST_F(QuestTests, ALobbyThatIsLeftBeforeThePlaybackKeepsNoCounterLow) {
    for (double moment = 0.2; moment < 1.4; moment += 0.2) {
        SCOPED_TRACE(moment);
        ComeFromRound(30);
        _game.Step(moment);
        _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
        ASSERT_TRUE(ComesToRest());
        EXPECT_EQ(_app.Coins(), StoredCoins());
    }
}

TEST_F(QuestTests, TheBarTellsMoreAndLeadsIntoARound) {
    _app.Tap("QuestBar/_dailyQuestBarView/_questBarButton");
    _game.Step(1);
    ASSERT_TRUE(Shows("DailyQuestPopup"));
    _game.Tap("DailyQuestPopup/_cta");
    _game.Step(2);
    ASSERT_TRUE(Shows(TestApp::RoundPopup));
    EXPECT_FALSE(Shows("DailyQuestPopup"));
    _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
    _game.Step(2);
    ASSERT_TRUE(Shows("DailyQuestPopup"));
    _game.Tap("DailyQuestPopup/_closeButton");
    _game.Step(1);
    EXPECT_FALSE(Shows("DailyQuestPopup"));
    EXPECT_TRUE(IsIdle());

    // The popup disappears with the quests, and so does the bar.
    _app.Tap("QuestBar/_dailyQuestBarView/_questBarButton");
    _game.Step(1);
    ASSERT_TRUE(Shows("DailyQuestPopup"));
    _app.Resolve<Quest::IQuestService>()->Suspend();
    _game.Step(2);
    EXPECT_FALSE(Shows("DailyQuestPopup"));
    EXPECT_FALSE(Shows("QuestBar/_dailyQuestBarView"));
    EXPECT_TRUE(IsIdle());
}

// Plays by taps alone, from the lobby into a round and back.
class PlayedQuestTests : public PlayerFixture {
protected:
    PlayedQuestTests() : PlayerFixture(TestPlayer::Regular, {"daily_quests", "ovra_momentum"}) {}
};

TEST_F(PlayedQuestTests, TheFirstRoundsFinishAQuestAndATier) {
    SetRoom(2);
    _game.Step(3);
    int collected = 0;
    for (int round = 0; round < 3 && collected < 2; round++) {
        _app.StartRound();
        StepUntil([&] { return !CalledNumber().empty(); }, 20);
        Play();
        ASSERT_TRUE(IsInLobby());
        // Waits around each tap, as two in a row would hurry what is shown. A player who has won nothing, because the
        // others were quicker, is asked to try again.
        const auto isOver = [&] {
            if (IsShown("ClaimButton")) {
                _game.Step(1);
                _game.Tap("ClaimButton");
                _game.Step(1);
                collected++;
            } else if (IsShown("kavo-ui-popup-momentum/_closeButton")) {
                EXPECT_EQ(_app.Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins), 0);
                _game.Tap("kavo-ui-popup-momentum/_closeButton");
                _game.Step(1);
            }
            return _app.Resolve<IAppIdleState>()->IsIdle() || IsShown(TestApp::RoundPopup);
        };
        ASSERT_TRUE(StepUntil(isOver, 60));
    }
    EXPECT_EQ(collected, 2);
    _game.Step(2);
    EXPECT_EQ(Coins(), _app.Resolve<SkuSystem::IBalanceService>()->GetBalance(SkuId::Coins));
}

}  // namespace App
