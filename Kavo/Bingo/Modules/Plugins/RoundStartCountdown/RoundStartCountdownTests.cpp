/*
 * Measures how long the task holds back the round and which picture is seen last. The cases are a
 * normal start, a fast one, and a pause before or during the countdown. Time counts from the
 * moment the room's screen is complete.
 */
#include <gtest/gtest.h>

#include "Kavo/Bingo/Modules/Plugins/RoundStartCountdown/RoundStartCountdownModule.h"
#include "Kavo/Bingo/Testing/TestPauses.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Bingo::RoundStartCountdown {

TEST(RoundStartCountdownTests, TheRoundWaitsForIt) {
    struct Case {
        const char* Name;
        bool IsFastStart;
        float PauseBefore;
        float PauseDuring;
        double Seconds;
        const char* End;  // what is seen last
    };
    // The 0.48 seconds of the fast start are what a clip of 2.4 seconds has left after frame 115:
    // 2.4 - 115 / 60.
    for (const auto& test :
         {Case{"normal", false, 0, 0, 2.4, "_goImage"}, Case{"late", true, 0, 0, 0.48, "_roundStartImage"},
          Case{"after a pause", false, 1, 0, 0, ""}, Case{"paused", false, 0, 5, 0.3, ""}}) {
        SCOPED_TRACE(test.Name);
        const auto pauses = Make<Round::TestPauses>();
        TestRoomScope room([&](ContainerBuilder& builder) {
            builder.RegisterInstance(pauses).As<Round::IApplicationPauseTracker>();
            builder.RegisterFactory<Round::RoundStartFlowContext>(
                [](Resolver&) { return Make<Round::RoundStartFlowContext>(true, true); }, Lifetime::Singleton);
            Make<RoundStartCountdownModule>()->Load(builder);
            RoundStartCountdownModule::LoadAtBootstrap(builder);
        });
        room.Resolve<Round::RoundStartFlowContext>()->SetIsFastStart(test.IsFastStart);
        // A new animator isn't constructed yet, so the task has to wait, even in the case that
        // skips the countdown.
        room.Layout->Animator =
            SceneObject::Create("Room", &room.Layout->Place->Owner())->Add<ScreenConstructAnimator>();
        room.Root->Execute<RoundStartCountdownController>();
        auto countdown = room.Resolve<Round::IPreRoundTask>()->RunPreRoundAsync({test.PauseBefore}, {});
        room.Game.Step(1);
        EXPECT_FALSE(countdown.IsFinished()) << "The room's screen isn't there.";
        room.Layout->Animator->SnapToConstructedState();
        double seconds = 0;
        std::string end;
        // The limit of 5 seconds turns a task that never ends into a failure instead of an endless
        // loop.
        for (; !countdown.IsFinished() && seconds < 5; seconds += 0.02) {
            // First true at about 0.3 seconds. The bound lies between two frames, so rounding in
            // the sum can't move it.
            if (test.PauseDuring > 0 && seconds > 0.29) {
                pauses->Pause(test.PauseDuring);
            }
            for (const char* image : {"_goImage", "_roundStartImage"}) {
                const auto object = room.Game.World->Find(image);
                // The picture is active from the start of the clip, so being active doesn't prove
                // that it was seen. It counts once its parent has grown to over 0.9. Otherwise the
                // paused case would report _goImage.
                if (object && object->IsActiveInHierarchy() && object->Parent()->OwnTransform().LocalScale().X > 0.9f) {
                    end = image;
                }
            }
            room.Game.StepFrame(0.02);
        }
        EXPECT_NEAR(seconds, test.Seconds, 0.1);
        EXPECT_EQ(end, test.End);
        // After a pause before the round the view is never loaded, so there may be no such object.
        EXPECT_FALSE(room.Game.World->Find("_animation") && room.Game.World->Find("_animation")->IsActiveInHierarchy());
    }
}

}  // namespace Kavo::Bingo::RoundStartCountdown
