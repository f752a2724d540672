/*
 * Tests the segmented bar from its default template: how Init sets the locks, how far the bar
 * fills and which look is seen, and how the lock follows a step forwards or back. Locks and alphas
 * are read from the objects themselves, while the game's time is stepped by hand through the
 * animations.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Progress/SegmentedProgressView.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct SegmentedProgressTest : testing::Test, TestCanvas {
    SegmentedProgressTest() {
        View = Instantiate(Assets::Load<Template<SegmentedProgressView>>("Defaults/SegmentedProgressView"), Root.Get());
        Levels = View->Owner().AllInChildren<SegmentSetting>(true);
    }
    // Which locks are seen, by their segment.
    std::vector<bool> Locks(int segments) const {
        std::vector<bool> locks;
        // The frame for n segments is at index n - 1, so three segments read the locks of
        // Levels[2]. A lock in a hidden frame counts as not seen.
        for (const auto& button : Levels[static_cast<std::size_t>(segments - 1)]->LockedButton) {
            locks.push_back(button->Owner().Find("_lockImage")->IsActiveInHierarchy());
        }
        return locks;
    }
    std::vector<float> Alphas() const {
        std::vector<float> alphas;
        for (const auto& level : Levels) {
            // Background and fill image must fade alike, so one list can stand for both.
            EXPECT_EQ(level->ChestBackground->Alpha, level->FillImage->Colour.A);
            alphas.push_back(level->ChestBackground->Alpha);
        }
        return alphas;
    }
    const std::vector<std::string> Tooltips{"a", "b", "c", "d", "e"};
    Handle<SegmentedProgressView> View;
    std::vector<Handle<SegmentSetting>> Levels;
};

TEST_F(SegmentedProgressTest, LocksAllButTheOpenSegments) {
    const struct {
        int Count, Open, Segments;
        std::vector<bool> Locks;
    } cases[] = {{3, 1, 3, {false, true, true}},
                 {3, 0, 3, {false, true, true}},
                 {2, 2, 2, {false, false}},
                 {5, 2, 3, {false, false, true}},
                 {0, 0, 1, {true}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.Count << " segments, " << one.Open << " open");
        View->Init(one.Count, one.Open, Tooltips);
        EXPECT_EQ(View->SegmentCount(), one.Segments);
        // With a count of 0, Init shows the frame for one segment but sets up none of its buttons,
        // so there are no locks to compare.
        if (one.Count > 0) {
            EXPECT_EQ(Locks(one.Segments), one.Locks);
        }
        EXPECT_EQ(View->CurrentProgress(), 0);
        EXPECT_THAT(Alphas(), ElementsAre(0, 0, 0));
    }
}

TEST_F(SegmentedProgressTest, FillsUpToTheSegmentReached) {
    View->Init(3, 3, Tooltips);
    View->SetProgressImmediate(7);
    // 7 is cut to the 3 segments there are, which fills the bar and shows the third look alone.
    EXPECT_EQ(View->CurrentProgress(), 3);
    EXPECT_EQ(Levels[0]->FillImage->Amount, 1);
    EXPECT_THAT(Alphas(), ElementsAre(0, 0, 1));

    View->SetProgress(2);
    // The new progress counts at once, before the animation has moved.
    EXPECT_EQ(View->CurrentProgress(), 2);
    Game.Step(0.25);
    // Half of the 0.5 seconds has passed, where the cubic ease has done 1 - 0.5³ = 0.875 of the
    // way from 1 down to 2/3.
    EXPECT_NEAR(Levels[1]->FillImage->Amount, 1 - 0.875f / 3, 0.01f);
    Game.Step(0.25);
    EXPECT_FLOAT_EQ(Levels[2]->FillImage->Amount, 2 / 3.0f);
    EXPECT_THAT(Alphas(), ElementsAre(0, 1, 0));
}

TEST_F(SegmentedProgressTest, OpensTheNextLock) {
    // An earlier use must leave no locks behind.
    View->Init(1, 1, Tooltips);
    // If the button of the first Init stayed in the list, index 1 would be the first segment's
    // button instead of the second's.
    View->Init(3, 1, Tooltips);
    View->SetProgressImmediate(1);
    CancellationSource source;
    auto cancelled = View->IncrementProgressAsync(source.Token());
    source.Cancel();
    Game.StepFrame();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    EXPECT_THAT(Locks(3), ElementsAre(false, true, true));

    // The cancelled call had already moved the progress on to 2, so it is put back before the next
    // try.
    View->SetProgressImmediate(1);
    auto opened = View->IncrementProgressAsync();
    Game.Step(2);
    EXPECT_TRUE(opened.IsFinished());
    EXPECT_EQ(View->CurrentProgress(), 2);
    EXPECT_THAT(Locks(3), ElementsAre(false, false, true));

    auto lost = View->DecrementProgressAsync();
    // Just longer than the 0.5 seconds that DecrementProgressAsync waits.
    Game.Step(0.52);
    EXPECT_TRUE(lost.IsFinished());
    EXPECT_THAT(Locks(3), ElementsAre(false, true, true));
    View->SetProgressImmediate(3);
    // With all three reached there is no next button, so the call returns without waiting.
    EXPECT_TRUE(View->IncrementProgressAsync().IsFinished());
}

}  // namespace
}  // namespace Kavo::Core
