/*
 * Plays an eight-second clip in a view made from its template and moves the game's time by hand,
 * so that each check falls just before or after a moment that matters. It covers the natural end,
 * the skip, cancellation and a view that has no clip.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Video/VideoPlayerView.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {
namespace {

struct VideoPlayerViewTest : testing::Test, TestCanvas {
    VideoPlayerViewTest() {
        View = Instantiate(Assets::Load<Template<VideoPlayerView>>("Defaults/VideoPlayerView"), Root.Get());
        View->SetClip(std::make_shared<VideoClip>(VideoClip{8, PictureStore::Shared().Find("🏝️")}));
    }
    bool IsSeen(const char* name) const { return View->Owner().Find(name)->IsActiveInHierarchy(); }
    Handle<VideoPlayerView> View;
};

TEST_F(VideoPlayerViewTest, PlaysToTheEndOrUntilSkipped) {
    auto prepared = View->PrepareAsync();
    Game.StepFrame();
    EXPECT_TRUE(prepared.IsFinished());
    EXPECT_FALSE(IsSeen("_videoPlayer"));
    auto whole = View->PlayAsync();
    EXPECT_TRUE(IsSeen("_videoPlayer"));
    Game.Step(7.9);
    EXPECT_FALSE(IsSeen("_skipButton"));
    EXPECT_FALSE(whole.IsFinished());
    // 7.9 + 0.2 = 8.1 seconds, just past the clip's 8.
    Game.Step(0.2);
    EXPECT_TRUE(whole.IsFinished());
    EXPECT_FALSE(IsSeen("_videoPlayer"));

    auto skipped = View->PlayAsync({}, true);
    Game.Step(4.9);
    EXPECT_FALSE(IsSeen("_skipButton"));
    // 4.9 + 0.5 = 5.4 seconds: the default delay of 5 and the fade of 0.3 are over, so the button
    // can be tapped.
    Game.Step(0.5);
    Game.Tap("_skipButton");
    EXPECT_EQ(skipped.Status(), TaskStatus::Completed);
    EXPECT_FALSE(IsSeen("_videoPlayer") || IsSeen("_skipButton"));

    CancellationSource source;
    auto cancelled = View->PlayAsync(source.Token(), true);
    source.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    // Goes past the 5 seconds after which the button would have come, had cancelling not stopped
    // its sequence.
    Game.Step(6);
    EXPECT_FALSE(IsSeen("_videoPlayer") || IsSeen("_skipButton"));
}

TEST_F(VideoPlayerViewTest, WhatCannotBePlayedHoldsNobodyUp) {
    const Annalo::CapturedLog log;
    View->SetClip(nullptr);
    auto prepared = View->PrepareAsync();
    Game.Step(0.1);
    EXPECT_EQ(prepared.Status(), TaskStatus::Completed);
    // The failed preparation leaves the player unprepared, so playing ends without a wait.
    EXPECT_EQ(View->PlayAsync().Status(), TaskStatus::Completed);
}

}  // namespace
}  // namespace Kavo::Core
