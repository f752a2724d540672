#include <gmock/gmock.h>

#include "App/RootLifetimeScope.h"
#include "App/Testing/TestBackend.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Label.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCellView.h"

namespace App {

using Kavo::Bingo::BallCaller::BallCallerView;
using Kavo::Bingo::BingoCards::CardCellView;
using testing::SizeIs;

// Plays in the whole program by taps on the picture, as a player does.
class RoundTests : public testing::Test {
protected:
    RoundTests() { _game.Step(1); }
    ~RoundTests() override { _root->Dispose(); }

    template <class T>
    std::vector<Handle<T>> All() const {
        std::vector<Handle<T>> found;
        for (const auto& root : _game.World->Roots()) {
            std::ranges::copy(root->AllInChildren<T>(), std::back_inserter(found));
        }
        return found;
    }
    // Until it holds, or so many seconds are over.
    template <class Condition>
    bool StepUntil(Condition condition, double seconds) {
        for (double time = 0; time < seconds && !condition(); time += 0.1) {
            _game.StepFrame(0.1);
        }
        return condition();
    }
    bool IsInLobby() const { return static_cast<bool>(_game.World->Find("PlainLobby")); }
    int Coins() const {
        auto text = _game.World->Find("PlainLobby/Coins")->AllInChildren<Label>().at(0)->Text;
        std::erase_if(text, [](char letter) { return !std::isdigit(static_cast<unsigned char>(letter)); });
        return std::stoi(text);
    }
    // Daubs each number as it is called, and collects what that brings, until the room is left.
    void Play() {
        std::string daubed;
        StepUntil(
            [&] {
                auto ball = CalledNumber();
                if (ball != daubed) {
                    daubed = ball;
                    StepUntil([] { return false; }, 0.7);  // the first one comes before the cards are in their places
                    for (const auto& cell : All<CardCellView>()) {
                        if (cell->NumberText()->Text == ball && cell->IsTappable()) {
                            _game.Tap(cell);
                        }
                    }
                }
                if (auto prompt = _game.World->Find("_clickPrompt"); prompt && prompt->IsActiveInHierarchy()) {
                    _game.Tap("_clickPrompt/_continueButton");
                    StepUntil([] { return false; }, 1);  // two taps in a row would hurry the summary
                }
                return IsInLobby();
            },
            150);
    }
    std::string CalledNumber() const {
        auto callers = All<BallCallerView>();
        return callers.empty() ? "" : callers[0]->Owner().Find("Window/_ball/Number")->Get<Label>()->Text;
    }

    TestGame _game;
    const TestBackend _backend;
    Ref<RootLifetimeScope> _root = Make<RootLifetimeScope>(_backend.Server->Url());
};

// Every card of the shipped rounds can be won.
TEST_F(RoundTests, ARoundIsPaidPlayedAndRewarded) {
    ASSERT_TRUE(IsInLobby());
    for (auto [button, cards] : {std::pair("_playButton", 2), std::pair("_playFourButton", 4)}) {
        int coins = Coins();
        _game.Tap("PlainLobby/" + std::string(button));
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
        EXPECT_EQ(All<CardCellView>().size(), static_cast<std::size_t>(cards * 25));
        Play();
        ASSERT_TRUE(IsInLobby());
        _game.Step(1);
        EXPECT_GE(Coins(), coins - 500 + cards * 300);
    }
}

TEST_F(RoundTests, VisitsLeaveNothingBehind) {
    const auto room = _game.World->Find("Bingo");
    std::size_t coroutines = 0;
    for (int visit = 0; visit < 4; visit++) {
        _game.Tap("PlainLobby/_playButton");
        ASSERT_TRUE(StepUntil([&] { return !IsInLobby(); }, 5));
        ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 150)) << "Without a bingo one leaves all the same.";
        _game.Step(1);
        if (visit == 0) {
            coroutines = LiveCoroutines();
        }
        EXPECT_THAT(room->AllInChildren<Component>(), SizeIs(1));
        EXPECT_EQ(LiveCoroutines(), coroutines);
    }
    EXPECT_EQ(Coins(), 20000 - 4 * 500);
}

}  // namespace App
