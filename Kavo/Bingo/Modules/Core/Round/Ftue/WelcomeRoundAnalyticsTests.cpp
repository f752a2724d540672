/*
 * Plays a short first round against the frame loop's clock and compares all events sent with the
 * expected text. Steps that are reported directly and steps that come from bingos are mixed, to
 * show that they share one chain of durations.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Core/Round/Ftue/WelcomeRoundAnalyticsService.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/Testing/TestAnalytics.h"

namespace Kavo::Bingo::Round {

using testing::ElementsAre;

TEST(WelcomeRoundAnalyticsTests, EachStepSaysHowLongItTook) {
    TestRoomScope room([](ContainerBuilder& builder) {
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender, ITechAnalyticsSender>();
        builder.RegisterFactory<IClock>([](Resolver&) { return FrameLoop::Current().Clock(); });
        builder.Register<WelcomeRoundAnalyticsService>(Lifetime::Singleton).As<IWelcomeRoundAnalyticsService>();
    });
    // Resolved before anything is published, so that the service exists and has subscribed by
    // then.
    const auto steps = room.Resolve<IWelcomeRoundAnalyticsService>();
    const std::vector<Ref<BingoCards::IBingoCard>> cards{BingoCards::MakeTestCard(1, 1), BingoCards::MakeTestCard(2, 2),
                                                         BingoCards::MakeTestCard(3, 1)};
    steps->ReportStep(WelcomeRoundStep::FtueStarted);
    room.Game.Step(2);
    steps->ReportStep(WelcomeRoundStep::FirstCinematicCompleted);
    room.Bus->Publish(Room::CardsReadyEvent{cards});
    // Two seconds have passed. Card 2 gets its first of two bingos at 3 s, which completes
    // nothing; card 1 is complete at 4 s, 2000 ms after the film; card 2 at 5 s, 1000 ms later.
    // Card 3 is the third to be completed, at 6 s, and has no step.
    for (const auto& [card, bingo] : {std::pair{2, 1}, {1, 1}, {2, 2}, {3, 1}}) {
        room.Game.Step(1);
        room.Bus->Publish(Room::BingoReceivedEvent{card, bingo});
    }
    // Still at 6 s: the third card didn't move the time of the last step, so this one took 1000
    // ms.
    steps->ReportStep(WelcomeRoundStep::VideoCompleted);
    const auto event = [](const char* step, int milliseconds) {
        return Text::Format(R"(WELCOME_ROUND_STEP {"StepName":"{0}","DurationMs":{1}})", step, milliseconds);
    };
    EXPECT_THAT(room.Resolve<TestAnalytics>()->Take(),
                ElementsAre(event("ftue_started", 0), event("first_cinematic_completed", 2000),
                            event("first_card_completed", 2000), event("second_card_completed", 1000),
                            event("video_completed", 1000)));
    for (const auto& card : cards) {
        card->Dispose();
    }
}

}  // namespace Kavo::Bingo::Round
