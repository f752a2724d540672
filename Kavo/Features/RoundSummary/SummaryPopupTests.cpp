/*
 * Plays the round summary popup against a simulated world and checks what a player would read or
 * see at chosen moments. The fixture registers test doubles for music and analytics, keeps one
 * sample round in _round, and reads labels and visibility by object path. A test usually changes
 * _round, calls Show, moves time on with Game.Step and then compares texts. The step lengths rest
 * on the delays in SummaryPopupView, so changing a duration there can move an expected value out
 * of its window.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestAudio.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"
#include "Kavo/Features/RoundSummary/SummaryPopupController.h"
#include "Kavo/Features/RoundSummary/SummaryPopupView.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::RoundSummary {

using testing::ElementsAre;

class SummaryPopupTests : public testing::Test {
protected:
    // Returns the popup's task without waiting for it, so a test can move time on while the popup
    // runs and later ask whether it finished or was cancelled.
    Task<> Show(SummaryPopupArguments arguments, CancellationToken token = {}) {
        return _popups.Show->ShowAsync<SummaryPopupController>(std::move(arguments), std::move(token),
                                                               ShowingBehaviour::Layer());
    }
    // Reads the rewards in panel order as the player sees them, so a multiplied amount shows up
    // once the view's current amount has changed.
    std::vector<std::string> Amounts() {
        std::vector<std::string> amounts;
        for (const auto& sku :
             _popups.Game.World->Find("_rewardPanel")->Get<SkuSystem::RewardPanelWidgetView>()->SkuViews()) {
            amounts.push_back(sku->FormatAmount(sku->CurrentAmount()));
        }
        return amounts;
    }
    std::string TextOf(const char* path) { return _popups.Game.World->Find(path)->FindInChildren<Label>(true)->Text; }
    // Also false when no object has that path, so a false result doesn't prove that the object was
    // ever created.
    bool IsShown(const char* path) {
        auto object = _popups.Game.World->Find(path);
        return object && object->IsActiveInHierarchy();
    }

    // The doubles are singletons, so the instance a test resolves afterwards is the one the popup
    // wrote to.
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<TestMusic>(Lifetime::Singleton).As<IBackgroundMusicService>();
        builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
        builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
        builder.Install<AnimationSkipInstaller>();
        builder.Register<RoundModes::RoundModeBackgroundColorsProvider>(Lifetime::Singleton)
            .As<RoundModes::IRoundModeBackgroundColorsProvider>();
        builder.Register<SkuSystem::SkuMultiplierColorsProvider>(Lifetime::Singleton)
            .As<SkuSystem::ISkuMultiplierColorsProvider>();
    }};
    // The bar goes from 3 to 8 of 20, which makes five drops and completes no room. Coins have a
    // multiplier of 3, so 50 must end as 150, while the tokens have none and stay at 6.
    SummaryPopupArguments _round{
        .StartRoomTarget = 20,
        .StartRoomTargetProgress = 3,
        .RoomsCompletionResult = {.RoomTargetProgress = 8, .RoomTarget = 20},
        .Rewards = {{SkuExtensions::Create(SkuId::Coins, 50), SkuExtensions::Create(SkuId::RoomTarget, 5),
                     SkuExtensions::Create(SkuId::PuzzlesToken, 6)},
                    "round"},
        .SelectedModeId = 1,
        .RewardsMultipliers = {{SkuId::Coins, 3}},
        .BingosInRound = 2,
    };
};

TEST_F(SummaryPopupTests, ARoundIsShownAndCollected) {
    auto popup = Show(_round);
    // Drops start after 0.75 seconds, so at 0.5 the bar still has its starting value.
    _popups.Game.Step(0.5);
    EXPECT_EQ(TextOf("_titleText"), "GREAT ROUND!");
    EXPECT_EQ(TextOf("_progressText"), "3 / 20");
    // Five drops start 0.2 seconds apart from 0.75 on and fall for 0.25, so the last lands at
    // about 1.8 seconds, well before this check at 2.5.
    _popups.Game.Step(2);
    EXPECT_EQ(TextOf("_progressText"), "8 / 20");
    _popups.Game.Step(3.5);
    // The room's points are shown only on the bar, and the coins have been multiplied.
    EXPECT_THAT(Amounts(), ElementsAre("150", "x6"));
    // All rewards are out by now, but the popup stays open until the button is tapped.
    EXPECT_FALSE(popup.IsFinished());
    _popups.Game.Step(3);
    EXPECT_FALSE(IsShown("_chestContainer/_bubbles")) << "The chest has made room for the daughter.";
    _popups.Game.Tap("_continueButton");
    _popups.Game.Step(1);
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_THAT(_popups.Resolve<TestMusic>()->Played, ElementsAre("SummaryMusic"));
    EXPECT_THAT(_popups.Resolve<TestUiAnalytics>()->Tracked, ElementsAre("Round Summary", "Round Summary/Collect"));
}

TEST_F(SummaryPopupTests, WithoutTheDaughterTheRewardsTakeTheMiddle) {
    // Nine seconds let the flow reach its end, where the rewards panel may be moved; an earlier
    // reading could catch it at its old height.
    const auto heightOfRewards = [&] {
        _popups.Game.Step(9);
        return _popups.Game.World->Find("_rewardPanel")->OwnTransform().LocalPosition().Y;
    };
    auto popup = Show(_round);
    const auto below = heightOfRewards();
    _popups.Game.Tap("_continueButton");
    _popups.Game.Step(1);
    // The first popup is closed by now, so the panel that is found next belongs to the second one.
    _round.Options.ShouldShowDaughter = false;
    popup = Show(_round);
    EXPECT_GT(heightOfRewards(), below + 200);
}

// A completed room takes precedence over the mode: mode 3 alone gives the super title, but with a
// completed target the room's number is shown. The number 7 is set in all the cases and matters in
// the last one.
TEST_F(SummaryPopupTests, TheTitleSaysWhatWasReached) {
    struct {
        int ModeId;
        std::vector<int> CompletedRoomsTargets;
        const char* Title;
    } cases[]{{1, {}, "GREAT ROUND!"}, {2, {}, "MEGA ROUND!"}, {3, {}, "SUPER ROUND!"}, {3, {20}, "ROOM 7 DONE!"}};
    // Grows by 2 for each case, so the popups are cancelled at 0.3, 2.3, 4.3 and 6.3 seconds,
    // which covers different stages of the flow.
    double seconds = 0.3;
    for (const auto& [modeId, completed, title] : cases) {
        CancellationSource closing;
        _round.SelectedModeId = modeId;
        _round.CompletedRoomNumber = 7;
        _round.RoomsCompletionResult.CompletedRoomsTargets = completed;
        auto popup = Show(_round, closing.Token());
        _popups.Game.Step(seconds);
        EXPECT_EQ(TextOf("_titleText"), title);
        // The summary can be closed at any time.
        closing.Cancel();
        seconds += 2;
        _popups.Game.Step(0.1);
        EXPECT_EQ(popup.Status(), TaskStatus::Cancelled);
    }
}

// The bar fills up for each completed room. Then the number of stars and the points that are left over are shown.
TEST_F(SummaryPopupTests, ACompletedRoomFillsItsBarAndShowsTheRest) {
    // Starting from 3, the first bar takes two drops to reach 5 and the second takes eight. The
    // remaining 2 points go to the extra item and not to the bar.
    _round.RoomsCompletionResult = {.RoomTargetProgress = 2, .RoomTarget = 22, .CompletedRoomsTargets = {5, 8}};
    auto popup = Show(_round);
    _popups.Game.Step(1.75);
    EXPECT_EQ(TextOf("_progressText"), "5 / 5");
    // One completed room shows no counter; it appears from the second star on.
    EXPECT_FALSE(IsShown("_starCounterText"));
    _popups.Game.Step(2.5);
    EXPECT_EQ(TextOf("_progressText"), "8 / 8");
    EXPECT_EQ(TextOf("_starCounterText"), "x2");
    EXPECT_TRUE(IsShown("_extraRoomTargetItem"));
}

// Another popup may hide the summary while it multiplies the coins.
TEST_F(SummaryPopupTests, CoveredAtAnyTimeItShowsWhatWasPaid) {
    // Sweeps the moment of covering in steps of 0.2 seconds, since the outcome must not depend on
    // how far the rewards or their multiplication had got.
    for (double seconds = 3; seconds < 6; seconds += 0.2) {
        SCOPED_TRACE(seconds);
        CancellationSource closing;
        const auto popup = Show(_round, closing.Token());
        _popups.Game.Step(seconds);
        const auto cover = _popups.Show->ShowAsync<UI::GenericErrorPopupController>(
            {{"Common", "common.error"}, {"Common", "common.error"}, {"Common", "common.ok"}});
        _popups.Game.Step(1);
        EXPECT_FALSE(IsShown("_rewardPanel"));
        _popups.Game.Tap("_actionButton");
        _popups.Game.Step(5);
        EXPECT_THAT(Amounts(), ElementsAre("150", "x6"));
        const auto badge = _popups.Game.World->Find("_rewardPanel")->FindInChildren<SkuSystem::SkuMultiplierView>();
        // A scale of 0 means that the multiplier badge has gone again and wasn't left on the coins
        // when the animation was interrupted.
        EXPECT_EQ(badge->OwnTransform().LocalScale().X, 0);
        closing.Cancel();
        _popups.Game.Step(0.1);
    }
}

TEST_F(SummaryPopupTests, ADoubleTapHurriesEverything) {
    auto popup = Show(_round);
    _popups.Game.Step(1);
    // At 1 second the drops are still falling, so the skip is remembered first and the chest and
    // daughter are hidden later, once the rewards are out.
    _popups.Resolve<IAnimationSkipService>()->TriggerSkipAnimations("test");
    _popups.Game.Step(5);
    EXPECT_FALSE(IsShown("_chestContainer/_bubbles") || IsShown("_animationRoot")) << "Neither stays to celebrate.";
    _popups.Game.Tap("_continueButton");
    _popups.Game.Step(1);
    EXPECT_TRUE(popup.IsFinished());
}

}  // namespace Kavo::Features::RoundSummary
