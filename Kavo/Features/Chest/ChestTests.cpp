/*
 * Plays the chests' prefabs on a test canvas and moves the game's time by hand. This ties the
 * paths, triggers, states and clips named in the code to the content: if a name no longer fits, a
 * load or a wait fails here.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Testing/TestCanvas.h"
#include "Kavo/Features/Chest/Chest3DAssetPathProvider.h"
#include "Kavo/Features/Chest/Chest3DViews.h"

namespace Kavo::Features::Chest {

// Each round mode has its own chest, but all chests move alike.
TEST(ChestTests, EachWaitEndsInItsState) {
    TestCanvas canvas;
    for (int mode : {1, 2, 3}) {
        auto chest = Instantiate(
            Assets::Load<Template<InRoundChest3DView>>(Chest3DAssetPathProvider::GetInRoundChest3DModelPath(mode)),
            canvas.Root.Get());
        // Takes a wait that has already begun. It must still be open now, and done in the given
        // state after one second of game time.
        auto ends = [&](Task<> wait, const char* state) {
            EXPECT_FALSE(wait.IsFinished());
            canvas.Game.Step(1);
            EXPECT_TRUE(wait.IsFinished());
            EXPECT_TRUE(chest->IsInState(state)) << state;
        };
        // The order matters, since each animation starts from the state in which the one before it
        // ended.
        ends(chest->PlayEnteringAnimationAsync({}), "IdleClosed");
        ends(chest->PlayCapOpeningAnimationAsync({}), "IdleOpen");
        ends(chest->PlayCapClosingAnimationAsync(false, {}), "IdleClosed");
        ends(chest->PlayRewardEnteringAnimationAsync({}), "IdleOpen");
        ends(chest->PlayCapClosingAnimationAsync(true, {}), "IdleTamboTime");
        EXPECT_TRUE(chest->IsInClosedIdleState());
        chest->PlayLastChanceBoosterRewardEffect();
        chest->SetInitialState();
        EXPECT_FALSE(chest->IsInClosedIdleState());
    }
    // Mode 4 has no chest of its own and takes that of mode 3.
    EXPECT_EQ(Chest3DAssetPathProvider::GetSummaryChest3DModelPath(4),
              Chest3DAssetPathProvider::GetSummaryChest3DModelPath(3));
}

TEST(ChestTests, TheSummaryNeedNotWaitForTheWholeCap) {
    TestCanvas canvas;
    auto chest =
        Instantiate(Assets::Load<Template<SummaryChest3DView>>(Chest3DAssetPathProvider::GetSummaryChest3DModelPath(1)),
                    canvas.Root.Get());
    // Each pair is a share of the clip and a time by which it is reached. Half is still open after
    // 0.3 seconds and done after 0.5, the whole after 0.7 and 0.9.
    for (const auto& [share, seconds] : {std::pair(0.5f, 0.5), std::pair(1.0f, 0.9)}) {
        auto opening = chest->PlayCapOpeningAnimationAsync(share, {});
        canvas.Game.Step(seconds - 0.2);
        EXPECT_FALSE(opening.IsFinished());
        canvas.Game.Step(0.2);
        EXPECT_TRUE(opening.IsFinished());
        // Lets the clip run out before the next share plays it again.
        canvas.Game.Step(1);
    }
}

}  // namespace Kavo::Features::Chest
