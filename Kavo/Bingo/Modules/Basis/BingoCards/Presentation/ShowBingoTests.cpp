/*
 * Tests the queue of bingo shows and the counting of boosters in flight. The first test drives the
 * real service and awaiters with a fake animator, which writes the start and end of each stamp to
 * a shared journal, and steps the game's time by hand. The second uses the flight tracker directly
 * and needs no game time.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/ShowBingoService.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/FreeBoosterFlightTracker.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::BingoCards {

using testing::ElementsAre;

namespace {

// Shared by the fake and the test, so a test has to clear it before it starts.
std::vector<std::string> journal;

class FakeAnimator : public Object, public IBingoShowAnimator {
public:
    Task<> PlayAsync(Ref<IBingoCard> card, std::vector<SkuItemDataModel>, int bingoCount, bool,
                     CancellationToken) override {
        // Card 2 with its first bingo is written as "2.1".
        auto name = std::to_string(card->Id()) + "." + std::to_string(bingoCount);
        journal.push_back(name);
        co_await Delay(1);
        journal.push_back(name + " over");
        // Read after the delay, so a test can still make a stamp fail that is already playing.
        if (bingoCount == FailingCount) {
            throw InvalidOperationError("no stamp");
        }
    }
    Task<> ShowRemainingPatternsAsync(Ref<IBingoCard>, BingoPatternList, BingoPatternList, int,
                                      CancellationToken) override {
        // One second longer than the stamp, which lets the test tell the end of the stamp from the
        // end of the show.
        return Delay(2);
    }
    int FailingCount = 0;
};

}  // namespace

TEST(ShowBingoServiceTests, ShowsOnACardFollowOneAnother) {
    TestGame game;
    journal.clear();
    auto before = Make<PreBingoTaskAwaiter>();
    auto chest = Make<Room::ChestRewardsTaskAwaiter>();
    auto end = Make<Room::RoundEndTaskAwaiter>();
    auto animator = Make<FakeAnimator>();
    auto service = Make<ShowBingoService>(before, chest, end, animator);
    auto card = MakeTestCard(1, 3);
    auto other = MakeTestCard(2, 3);

    auto first = service->ShowAsync(card, {.BingoCount = 1}, {});
    EXPECT_TRUE(card->LockComponent().IsLocked());
    // Added after the show was requested and still holds it up, because the service takes the
    // batch one frame later.
    before->AddTask(1, Delay(0.5));
    auto second = service->ShowAsync(card, {.BingoCount = 2}, {});
    auto beside = service->ShowAsync(other, {.BingoCount = 1}, {});
    game.Step(0.3);
    // Card 1 waits for its half-second task; card 2 has none and has begun.
    EXPECT_THAT(journal, ElementsAre("2.1"));
    game.Step(0.5);
    EXPECT_THAT(journal, ElementsAre("2.1", "1.1"));
    EXPECT_TRUE(chest->HasTasks());
    EXPECT_TRUE(end->HasTasks());
    game.Step(1);
    // At 1.8 s the first stamp is over, though its patterns still run. The second show hasn't
    // started, so no stamp is pending.
    EXPECT_FALSE(chest->HasTasks());
    game.Step(0.5);
    EXPECT_FALSE(first.IsFinished()) << "The patterns take longer than the stamp.";
    EXPECT_TRUE(beside.IsFinished());
    game.Step(0.5);
    EXPECT_TRUE(first.IsFinished());
    // The first show has released its lock by now; the second holds one of its own.
    EXPECT_TRUE(card->LockComponent().IsLocked());
    EXPECT_EQ(journal.back(), "1.2");

    // A failed show doesn't hold up the next one, and the last bingo keeps the card blocked.
    animator->FailingCount = 2;
    auto last = service->ShowAsync(card, {.BingoCount = 3, .IsLastBingo = true}, {});
    game.Step(5);
    EXPECT_EQ(second.Status(), TaskStatus::Failed);
    EXPECT_EQ(last.Status(), TaskStatus::Completed);
    EXPECT_TRUE(card->LockComponent().IsLocked());
    EXPECT_FALSE(end->HasTasks());
    card->Dispose();
    other->Dispose();
}

TEST(FreeBoosterFlightTrackerTests, BoostersAreInTheAirUntilTheirFlightEnds) {
    auto tracker = Make<Room::FreeBoosterFlightTracker>();
    int changes = 0;
    auto changed = tracker->Changed().Subscribe([&] { changes++; });
    // An amount of zero leaves nothing pending.
    auto none = tracker->TrackFlight(SkuId::FreeLastChanceCannon, 0);
    EXPECT_FALSE(tracker->HasPending());
    auto flight = tracker->TrackFlights({SkuExtensions::Create(SkuId::FreeLastChanceCannon, 1),
                                         SkuExtensions::Create(SkuId::FreeLastChanceCannon, 1),
                                         SkuExtensions::Create(SkuId::FreeLastChanceWildDaubs, 0)});
    // Two entries of the same booster add up.
    EXPECT_EQ(tracker->GetPendingCount(SkuId::FreeLastChanceCannon), 2);
    flight->ConfirmOne(SkuId::FreeLastChanceWildDaubs);
    flight->ConfirmOne(SkuId::FreeLastChanceCannon);
    flight->ConfirmOne(SkuId::FreeLastChanceCannon);
    EXPECT_EQ(tracker->GetPendingCount(SkuId::FreeLastChanceCannon), 0);
    // No cannon is left to arrive, yet the flight stays pending until it is disposed.
    EXPECT_TRUE(tracker->HasPending());
    flight->Dispose();
    // A second disposal and a late confirmation must leave nothing pending.
    flight->Dispose();
    flight->ConfirmOne(SkuId::FreeLastChanceCannon);
    EXPECT_FALSE(tracker->HasPending());
    EXPECT_EQ(changes, 4);
}

}  // namespace Kavo::Bingo::BingoCards
