/*
 * Checks that a round's exit request takes effect once: a throwing listener stops neither the
 * other listener nor the waiting task, and a second request changes nothing.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"

namespace Kavo::Bingo::Room {

using testing::ElementsAre;

TEST(RoundExitServiceTests, TheFirstReasonCountsWhateverAListenerDoes) {
    TestGame game;
    auto service = Make<RoundExitService>();
    std::vector<RoundExitReason> heard;
    // Subscribed first, so if listeners are called in that order, the throw comes before `sound`
    // gets its turn.
    auto broken = service->ExitRequested().Subscribe([](RoundExitReason) { throw InvalidOperationError("no sender"); });
    auto sound = service->ExitRequested().Subscribe([&](RoundExitReason reason) { heard.push_back(reason); });
    auto exit = service->WaitForExitAsync({});
    service->RequestExit(RoundExitReason::ConnectionLost);
    service->RequestExit(RoundExitReason::Manual);
    EXPECT_TRUE(exit.IsFinished());
    EXPECT_THAT(heard, ElementsAre(RoundExitReason::ConnectionLost));
    EXPECT_EQ(service->Reason(), RoundExitReason::ConnectionLost);
    // Exactly one error: a second notification, for Manual, would have added another.
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("InvalidOperationException : no sender"));
}

}  // namespace Kavo::Bingo::Room
