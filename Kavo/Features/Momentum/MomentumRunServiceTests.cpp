/*
 * Plays rounds by publishing the room's events on the bus and compares the whole state, written as
 * one short string, after each step. Each test begins with the running event "e1" of three tiers
 * and an active service. The server's answer is set with Say(), and the game takes it up with the
 * next Start() or Sync(). Calling Start() again within a test stands for an app that was killed,
 * as the stored state outlives it.
 */
#include "Kavo/Features/Momentum/MomentumRunService.h"

#include <gmock/gmock.h>

#include "Kavo/Features/Momentum/Popup/MomentumPopupSegment.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/SkuSystem/Testing/TestEconomy.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Momentum {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Tiers of 10, 20 and 5 tokens, which pay 1, 10 and 100 coins.
class MomentumRunServiceTests : public testing::Test {
protected:
    MomentumRunServiceTests() {
        Say("e1", 3);
        Start();
    }

    // Keeps the first tierCount tiers, so that 2 leaves those of 10 and 20 tokens. Nothing in the
    // game changes until it starts or syncs.
    void Say(const std::string& eventId, std::size_t tierCount, bool hasIds = true) {
        std::vector<std::pair<std::vector<int>, int>> tiers{{{10}, 1}, {{20}, 10}, {{5}, 100}};
        tiers.resize(tierCount);
        _economy.SayTiers("ovra_momentum", eventId, SkuId::MomentumToken, tiers, hasIds);
    }
    void Start() {
        _economy.Start();
        // The service is resolved again after each start, so that the tests don't go on with the
        // one from before.
        _run = _economy.Resolve<MomentumRunService>();
        _run->Activate();
    }
    MomentumRunState& State() { return *_economy.Resolve<MomentumFeatureState>()->Data(); }
    // The tier's index and its progress, the number of finished tiers, and the coins.
    std::string Progress() {
        // "1:15 1 1" is the second tier with 15 tokens in it, one finished tier and 1 coin.
        return Text::Format("{0}:{1} {2} {3}", State().CurrentTierIndex, State().CurrentTierProgress,
                            State().TotalTiersCompleted, _economy.Balance(SkuId::Coins));
    }
    void Publish(const auto& event) { _economy.Resolve<IEventBus>()->Publish(event); }
    // The order matters: the payment opens the round, without which 0 tokens wouldn't empty the
    // tier, and the tokens must be in the balance before the round ends, as that is when they are
    // counted.
    void PlayRound(int tokens) {
        Publish(Room::GlobalRoundPaidEvent{});
        _economy.Resolve<SkuSystem::IBalanceService>()->Increase(SkuId::MomentumToken, tokens);
        Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
    }

    SkuSystem::TestEconomy _economy{
        [](ContainerBuilder& builder) {
            builder.Register<MomentumFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
            // A singleton, so State() reads the same object that the service changes.
            builder.Register<MomentumFeatureState>(Lifetime::Singleton)
                .As<IFeatureState, IFeatureEventRequestParametersProvider>();
            builder.Register<MomentumEligibilityTracker>(Lifetime::Singleton);
            builder.Register<MomentumRunService>(Lifetime::Singleton);
            builder.Register<MomentumPopupSegmentBuilder>(Lifetime::Singleton);
        },
        SkuId::MomentumToken, MomentumFeatureState::Id};
    Ref<MomentumRunService> _run;
};

TEST_F(MomentumRunServiceTests, TheTokensOfEachRoundFillTiersWhichPay) {
    const struct {
        int Tokens;
        const char* Progress;
    } rounds[] = {
        {9, "0:9 0 0"},   {0, "0:0 0 0"},    {10, "1:0 1 1"},
        {15, "1:15 1 1"}, {18, "0:8 3 111"},  // 33 tokens fill the second tier and the third, and 8 are left over
        {0, "0:0 3 111"},
    };
    for (const auto& round : rounds) {
        PlayRound(round.Tokens);
        EXPECT_EQ(Progress(), round.Progress) << round.Tokens;
        // Each round spends its tokens, or the next one would count them again.
        EXPECT_EQ(_economy.Balance(SkuId::MomentumToken), 0);
    }
    // The coins are in the balance already, but all of them (1 + 10 + 100) are still marked as
    // pending.
    EXPECT_EQ(_economy.Pending(SkuId::Coins), 111);
    const auto state = _economy.Resolve<MomentumFeatureState>();
    // The ids are those of the tier finished last, the third, as they count from 0. They belong to
    // "e1", so a request for another event gets none.
    EXPECT_EQ(Json::Write(state->GetEventRequestParameters("e1")),
              R"({"completedTierId":"t2","completedMilestoneId":"t2.0"})");
    EXPECT_THAT(state->GetEventRequestParameters("e2"), IsEmpty());
    // The stored text is compared as a whole, so a renamed, added or moved key fails here.
    EXPECT_EQ(_economy.Resolve<IKeyValueStorage>()->TryGetJson("momentum/state"),
              R"({"current_tier_index":0,"current_tier_progress":0,"total_tiers_completed":3,)"
              R"("is_round_in_progress":false,"popup_visual_data":{"LastSeenProgress":0,"LastSeenProgressCapacity":0,)"
              R"("LastSeenTier":0,"LastSeenTotalTiersCompleted":0},"launch_event_id":"e1","completed_tier_id":"t2",)"
              R"("completed_milestone_id":"t2.0"})");
    // The lobby hasn't shown the rewards, and won't after the event, so they count at once.
    _run->Deactivate();
    EXPECT_EQ(_economy.Pending(SkuId::Coins), 0);
}

TEST_F(MomentumRunServiceTests, DevelopersFillEachTierOnceAtMost) {
    const struct {
        int Points;
        int Added;
        const char* Progress;
    } cases[] = {{4, 4, "0:4 0 0"}, {2'000'000'000, 35, "0:4 3 111"}, {-7, 0, "0:0 3 111"}};
    // The huge number is cut to 10 + 20 + 5 = 35. On top of the 4 already there, 6 fill the first
    // tier, 25 the other two, and 4 are left in the first again. A negative number adds nothing
    // and empties the tier, as 0 does.
    for (const auto& [points, added, progress] : cases) {
        EXPECT_EQ(_run->AddTierProgress(points), added);
        EXPECT_EQ(Progress(), progress) << points;
    }
}

TEST_F(MomentumRunServiceTests, WhatCantBeStoredIsNeitherSpentNorPaid) {
    // 4 tokens would fill no tier, 25 would fill one and pay, so both ways are tried with a full
    // disk.
    for (const int tokens : {4, 25}) {
        SCOPED_TRACE(tokens);
        const auto before = Progress();
        _economy.Resolve<SkuSystem::IBalanceService>()->Increase(SkuId::MomentumToken, tokens);
        {
            const Annalo::CapturedLog log;
            // The disk is full only within this block, since the round after it must be stored.
            const auto full = _economy.FillDisk();
            Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
            EXPECT_EQ(Progress(), before);
            // What the views observe mustn't run ahead of the state that was kept.
            EXPECT_EQ(_run->TierProgress().Value(), static_cast<float>(State().CurrentTierProgress));
            EXPECT_EQ(_economy.Balance(SkuId::MomentumToken), tokens);
            EXPECT_EQ(_economy.Pending(SkuId::Coins), 0);
            // The failure doesn't leave Publish() as an exception but is reported as one error.
            EXPECT_THAT(TestGame::TakeErrors(), SizeIs(1));
        }
        // The tokens count with the next round.
        PlayRound(1);
        // First 4 + 1 = 5. Then the 5 in the tier and 25 + 1 new tokens make 31, which fill the
        // tiers of 10 and 20 and leave 1 in the third.
        EXPECT_EQ(Progress(), tokens == 4 ? "0:5 0 0" : "2:1 2 11");
    }
}

TEST_F(MomentumRunServiceTests, ARoundThatTheAppLeftIsSettledWhenItStartsAgain) {
    Publish(Room::GlobalRoundPaidEvent{});
    _economy.Resolve<SkuSystem::IBalanceService>()->Increase(SkuId::MomentumToken, 12);
    // The round was paid but never completed, so the start settles it: 12 tokens fill the first
    // tier and leave 2.
    Start();
    EXPECT_EQ(Progress(), "1:2 1 1");
    // The first start also ended the round. If it were still marked as in progress, this start
    // would settle it with 0 tokens and empty the tier.
    Start();
    EXPECT_EQ(Progress(), "1:2 1 1") << "There was no round.";
}

TEST_F(MomentumRunServiceTests, OnlyAPaidRoundEmptiesTheTier) {
    const struct {
        const char* Case;
        bool IsPaid, IsRefunded, IsAppKilled;
        const char* Progress;
    } cases[] = {
        {"refused", false, false, false, "0:4 0 0"},
        {"refunded", true, true, false, "0:4 0 0"},
        {"killed after the refund", true, true, true, "0:4 0 0"},
        {"left in the countdown", true, false, false, "0:0 0 0"},
        {"killed in the countdown", true, false, true, "0:0 0 0"},
    };
    for (const auto& [name, isPaid, isRefunded, isAppKilled, progress] : cases) {
        SCOPED_TRACE(name);
        // The cases share one game, so each has to begin with an empty first tier.
        _run->ResetTiersAndProgress();
        PlayRound(4);
        if (isPaid) {
            Publish(Room::GlobalRoundPaidEvent{});
        }
        if (isRefunded) {
            Publish(Room::GlobalRoundRefundedEvent{});
        }
        // A killed app publishes no end of the round, so the next start has to tell from the
        // stored state whether a paid one was open.
        if (isAppKilled) {
            Start();
        } else {
            Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::ConnectionLost});
        }
        EXPECT_EQ(Progress(), progress);
    }
}

TEST_F(MomentumRunServiceTests, AnEventThatPausesDuringARoundLeavesTheTierAsItIs) {
    PlayRound(4);
    Publish(Room::GlobalRoundPaidEvent{});
    _economy.Room->Number = -1;
    // The round is still open when the service stops. Settling it on the return, with no tokens,
    // would give 0:0.
    _run->Deactivate();
    _economy.Room->Number = 1;
    _run->Activate();
    EXPECT_EQ(Progress(), "0:4 0 0");
}

TEST_F(MomentumRunServiceTests, ChangesOfTheEventLeaveNoTierThatIsntThere) {
    PlayRound(33);
    EXPECT_EQ(Progress(), "2:3 2 11");
    // The third tier, which held 3 tokens, is gone. The player goes back to an empty first tier
    // but keeps his finished tiers and coins.
    Say("e1", 2, false);
    _economy.Sync();
    EXPECT_EQ(Progress(), "0:0 2 11");
    PlayRound(7);
    // Another event id begins anew, finished tiers included; only the coins stay.
    Say("e2", 3);
    _economy.Sync();
    EXPECT_EQ(Progress(), "0:0 0 11");
    EXPECT_EQ(State().LaunchEventId, "e2");
}

TEST_F(MomentumRunServiceTests, AnEventThatIsMissingForAWhileComesBackAsItWas) {
    PlayRound(14);
    // Empties the list and keeps the old one for the event's return.
    const auto available = std::exchange(_economy.Server->Available, {});
    _economy.Sync();
    EXPECT_FALSE(_economy.Resolve<MomentumEligibilityTracker>()->CanRun());
    // The server announces the next event already.
    _economy.Server->Answer.Features[0].Events[0].EventId = "e2";
    _economy.Server->Answer.Features[0].Events[0].StartTimeSec = 1'767'700'000;
    _economy.Sync();
    Say("e1", 3);
    _economy.Server->Available = available;
    _economy.Sync();
    // If "e2" had been taken for the running event, the 4 tokens and the finished tier would be
    // lost.
    EXPECT_EQ(Progress(), "1:4 1 1");
}

TEST_F(MomentumRunServiceTests, ShowsWhatThePlayerHasntSeen) {
    const auto builder = _economy.Resolve<MomentumPopupSegmentBuilder>();
    const auto build = [&] {
        std::vector<std::string> shown;
        for (const auto& segment : builder->Build()) {
            shown.push_back(Text::Format("{0}{1}>{2} {3}-{4} {5}", segment.PlayAppearing ? "new " : "",
                                         segment.PreviousTier, segment.Tier, segment.StartProgress, segment.EndProgress,
                                         segment.RewardId.value_or("")));
        }
        return shown;
    };
    PlayRound(4);
    // 4 tokens fill no tier, so there is nothing to show, but marking them as seen makes the next
    // animation start at 4.
    EXPECT_THAT(build(), IsEmpty());
    builder->MarkPresented();
    PlayRound(28);
    // 4 + 28 = 32 tokens: 6 fill the first tier, 20 the second, and 2 go into the third, which has
    // no reward yet. The tier before the first is the last one, hence 2>0. The first tier was on
    // show before, so it doesn't appear as new.
    EXPECT_THAT(build(), ElementsAre("2>0 4-10 Tier0Reward", "new 0>1 0-20 Tier1Reward", "new 1>2 0-2 "));
    builder->MarkPresented();
    EXPECT_THAT(build(), IsEmpty());
}

}  // namespace Kavo::Features::Momentum
