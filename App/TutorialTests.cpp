#include <gmock/gmock.h>

#include "App/Testing/PlayerFixture.h"
#include "Base/Files.h"
#include "Engine/Scene/Layers.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Bingo/Modules/Plugins/RewardedDaubs/DaubRewardView.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoIndicatorView.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace App {

using Kavo::Bingo::RewardedDaubs::DaubRewardView;
using Kavo::Bingo::XToGo::XToGoIndicatorView;
using Kavo::Core::TooltipView;
namespace FtueStepKey = Kavo::Features::Ftue::FtueStepKey;

// Plays rounds that teach something, as somebody who doesn't know it yet.
class TutorialTests : public PlayerFixture {
protected:
    // If KAVO_PICTURES names a folder, saves a picture of the step there.
    void Picture(const std::string& name) {
        if (const char* folder = std::getenv("KAVO_PICTURES")) {
            Files::Write(folder + ("/" + name + ".png"), _game.Screenshot());
        }
    }
    void StartRoundOf(int room, const char* step) {
        SetRoom(room);
        _app.Resolve<Kavo::Features::Ftue::IFtueProgressService>()->ResetStep(step);
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    }
    bool Knows(const char* step) const {
        return _app.Resolve<Kavo::Features::Ftue::IFtueProgressService>()->IsStepCompleted(step);
    }
    static bool WouldWin(const Handle<CardCellView>& cell) {
        const auto indicator = cell->FindInChildren<XToGoIndicatorView>();
        return indicator && indicator->IsActive();
    }
    // Leaves the first card a daub short of a bingo, and wins with the second. It daubs no further cards, because more
    // daubs bring more power-ups, which could win the first card.
    template <class Condition>
    bool SaveUpUntil(Condition condition) {
        std::string daubed;
        return StepUntil(
            [&] {
                if (auto ball = CalledNumber(); ball != daubed) {
                    daubed = ball;
                    StepUntil([] { return false; }, 0.7);
                    const auto cells = All<CardCellView>();
                    for (std::size_t i = 0; i < std::min<std::size_t>(cells.size(), 50); i++) {
                        if (cells[i]->NumberText()->Text == ball && cells[i]->IsTappable() &&
                            (i >= 25 || !WouldWin(cells[i]))) {
                            _game.Tap(cells[i]);
                        }
                    }
                }
                return condition();
            },
            150);
    }
    bool HasTooltip() const {
        return std::ranges::any_of(All<TooltipView>(),
                                   [](const auto& tooltip) { return tooltip->Body->Owner().IsActiveInHierarchy(); });
    }
    // Reads the rules of a last chance, and uses it for the first time.
    void LearnLastChance(const std::string& name) {
        ASSERT_TRUE(SaveUpUntil([&] { return IsShown("kavo-ui-popup-rules"); }));
        _game.Step(5);
        Picture(name + "-rules");
        ASSERT_TRUE(StepUntil([&] { return HasTooltip(); }, 30));
        _game.Step(1);
        Picture(name + "-light");
        _game.Tap("_exitButton");
        _game.Step(1);
        ASSERT_TRUE(HasTooltip()) << "Nothing but the button can be tapped.";
        _game.Tap("_activateButton");
        _game.Step(1.5);
        Picture(name + "-use");
    }
    // Goes on past the popup with the winners and the round's results. A player who has won nothing comes to the lobby
    // without them.
    void PlayToLobby() {
        StepUntil(
            [&] {
                if (IsShown("_exitButton")) {
                    _game.Tap("_exitButton");
                    _game.Step(1);
                }
                return IsShown("kavo-ui-popup-winners Variant") || IsInLobby();
            },
            60);
        if (!IsInLobby()) {
            _game.Step(2);
            Picture("highlights");
            Play();
        }
        ASSERT_TRUE(IsInLobby());
    }
};

TEST_F(TutorialTests, TheCannonIsTaughtUntilItWasFired) {
    StartRoundOf(6, FtueStepKey::RoundFtueCannonCompleted);
    LearnLastChance("cannon");
    EXPECT_TRUE(StepUntil([&] { return !HasTooltip(); }, 15));
    PlayToLobby();
    EXPECT_TRUE(Knows(FtueStepKey::RoundFtueCannonCompleted));
}

TEST_F(TutorialTests, WildDaubsAreTaughtAtACellThatWins) {
    StartRoundOf(7, FtueStepKey::RoundFtueWildDaubCompleted);
    LearnLastChance("wild-daub");
    const auto cells = TappableCells();
    const auto isLit = [](const auto& cell) {
        return cell->Owner().Layer() == Engine::Layers::Index("SpotlightWorldSpace");
    };
    const auto dark = std::ranges::find_if_not(cells, isLit);
    const auto lit = std::ranges::find_if(cells, isLit);
    ASSERT_NE(lit, cells.end()) << cells.size();
    if (dark != cells.end()) {
        _game.Tap(*dark);
        _game.Step(1);
        EXPECT_FALSE(TappableCells().empty());
    }
    _game.Tap(*lit);
    _game.Step(0.5);
    EXPECT_TRUE(TappableCells().empty());
    PlayToLobby();
    EXPECT_TRUE(Knows(FtueStepKey::RoundFtueWildDaubCompleted));
}

TEST_F(TutorialTests, TheCannonIsRecalledOnce) {
    const auto* step = FtueStepKey::RoundFtueCannonReminderCompleted;
    StartRoundOf(8, step);
    ASSERT_TRUE(SaveUpUntil([&] { return !All<DaubRewardView>().empty(); }));
    _game.Step(0.35);
    Picture("rewarded-daub");
    // Power-ups may win all cards before the last chance. A player who has left without a bingo is reminded in the next
    // round.
    bool wasRecalled = false;
    for (int round = 0; round < 6 && !(wasRecalled && Knows(step)); round++) {
        if (round > 0) {
            _game.Step(3);
            StartRoundOf(8, step);
        }
        SaveUpUntil([&] { return HasTooltip() || IsShown("kavo-ui-popup-winners Variant"); });
        if (HasTooltip()) {
            wasRecalled = true;
            _game.Step(1);
            Picture("reminder");
        }
        PlayToLobby();
    }
    EXPECT_TRUE(wasRecalled && Knows(step));
}

TEST_F(TutorialTests, PowerUpsBeginLocked) {
    SetRoom(3);
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return IsShown("_lockedState"); }, 20));
    _game.Step(0.5);
    Picture("power-ups");
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    EXPECT_FALSE(IsShown("_lockedState"));
}

}  // namespace App
