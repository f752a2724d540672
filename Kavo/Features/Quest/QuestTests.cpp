/*
 * Plays rounds against the quest feature and checks which quest is active, with how many points,
 * and what was paid. A test tells the server what to send with Say, brings it into the app with
 * Start or Sync, and publishes the events of a round itself or through Play. Quest(), Coins(),
 * PendingCoins() and Updates() then turn the outcome into short values to compare. Time moves only
 * when a test steps the game, which is how events begin and end here.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/Testing/FullDisk.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/Quest/QuestInstaller.h"
#include "Kavo/Features/Quest/QuestService.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Quest {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The quests without their screens, on the real store and with a server that says what it is told.
class QuestTests : public testing::Test {
protected:
    // A chain with a quest for each of these targets, counted from 1. Each quest pays 100 coins.
    static std::string Chain(std::initializer_list<const char*> targets) {
        std::string quests;
        int order = 0;
        for (const auto* target : targets) {
            // The comma goes before each quest but the first, and the order is one more than the
            // index: two targets give the orders 1 and 2.
            quests += Text::Format(
                R"({0}{"order":{1},"targets":[{2}],"rewards":[{"skuId":15430001,"skuData":{"amount":100}}]})",
                order > 0 ? "," : "", order + 1, target);
            order++;
        }
        return R"({"quests":[)" + quests + "]}";
    }
    // Eight daubs fill it: 8 × 5 = 40.
    static constexpr auto Daub = R"({"targetType":2,"pointPerAction":5,"targetPoints":40})";
    // Three rounds fill it, as each gives 10 of the 30 points.
    static constexpr auto Round = R"({"targetType":5,"pointPerAction":10,"targetPoints":30})";

    void Say(const std::string& chain, const std::string& eventId = "e", const std::string& runId = "1") {
        // Each configuration gets a hash of its own, even if the chain in it is the same as
        // before.
        _hash++;
        _features.Server->Say(
            "daily_quests",
            Text::Format(
                R"({"eventId":"{0}","runId":"{1}","startTimeSec":{2},"endTimeSec":{3},"configHash":"{4}","configuration":{5}})",
                eventId, runId, _begins, _begins + _lasts, _hash, chain));
    }
    // Starts the app anew.
    void Start() {
        _features.Start();
        _token = _features.Resolve<SkuSystem::SkuRegistry>()->RegisterSku(SkuId::QuestToken, "daily_quests");
        // Resolved again after each start, so that the tests talk to the services of the app that
        // runs now.
        _quests = _features.Resolve<IQuestModel>();
        _service = _features.Resolve<IQuestService>();
        _progress = _features.Resolve<IQuestProgressManager>();
        _events = _features.Resolve<IEventBus>();
        _storage = _features.Resolve<IKeyValueStorage>();
        _service->Initialize();
    }
    // Takes in what the server says now without restarting the app. The step gives the answer time
    // to arrive before Initialize looks at the configuration.
    void Sync() {
        _features.Room->RoomChanged().Raise();
        _features.Game.Step(0.1);
        _service->Initialize();
    }
    // Plays a whole round. One bingo is the default because a round without one brings no points.
    // The end must be published before the completion: it counts for Round targets, and the
    // completion settles the points. So Play(0) still gives a Round quest 10 points, and Play(9)
    // gives a Daub quest 45.
    void Play(int daubs, int bingos = 1, Room::RoundExitReason reason = Room::RoundExitReason::Finished) {
        _events->Publish(Room::GlobalRoundStartedEvent());
        for (int i = 0; i < daubs; i++) {
            _events->Publish(Room::GlobalDaubEvent{.Number = i, .CellIndex = i});
        }
        for (int i = 0; i < bingos; i++) {
            _events->Publish(Room::GlobalBingoEvent());
        }
        _events->Publish(Room::GlobalRoundEndedEvent());
        _events->Publish(Room::GlobalRoundCompletedEvent{reason});
    }
    // For example "2: 15/40": the second quest has 15 of 40 points.
    std::string Quest() const {
        const auto quest = _quests->ActiveQuest();
        if (!quest) {
            return _quests->AllQuestsCompleted() ? "done" : "none";
        }
        // Shows the first target alone, which is enough since the chains built here have one
        // target per quest.
        const auto& target = quest->TargetsProgress.front();
        return Text::Format("{0}: {1}/{2}", quest->Order, target.CurrentProgress, target.Target.TargetPoints);
    }
    int Coins() { return _features.Resolve<SkuSystem::IBalanceService>()->GetBalance(SkuId::Coins); }
    int PendingCoins() {
        return _features.Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins);
    }
    std::vector<std::string> Updates() {
        std::vector<std::string> updates;
        for (const auto& update : _features.Resolve<QuestVisualUpdateQueueModel>()->PendingUpdates()) {
            updates.push_back(Text::Format("{0} +{1}", update.QuestId, update.Value));
        }
        return updates;
    }

    TestFeatures _features{[](ContainerBuilder& builder) {
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Register<Room::TestRoundModes>(Lifetime::Singleton).As<RoundModes::IRoundModesService>();
        // Lets a test make storing fail by setting IsFull.
        builder.Register<FullDisk>(Lifetime::Singleton).As<IDatabase>();
        builder.Install<DataProviderInstaller>();
        builder.Install<SkuSystem::SkuSystemInstaller>();
        builder.Install<QuestInstaller>();
    }};
    Subscription _token;
    Ref<IQuestModel> _quests;
    Ref<IQuestService> _service;
    Ref<IQuestProgressManager> _progress;
    Ref<IEventBus> _events;
    Ref<IKeyValueStorage> _storage;
    std::int64_t _begins = 1'767'599'000;  // half an hour before the tests do
    // Stepping the game by this many seconds ends the event for sure, as half an hour of it is
    // over when a test begins.
    std::int64_t _lasts = 100'000;

private:
    int _hash = 0;
};

TEST_F(QuestTests, ARoundWithABingoFillsOneQuestAfterTheOther) {
    Say(Chain({Daub, Daub, Daub}));
    Start();
    auto& mode = _features.Resolve<Room::TestRoundModes>()->Mode;
    // Doubles the points: six daubs give 6 × 5 × 2 = 60. Of these, 40 fill the first quest and 20
    // go to the second.
    mode->RewardsMultipliers[SkuId::QuestToken] = 2;
    _events->Publish(Room::GlobalRoundStartedEvent());
    for (int i = 0; i < 6; i++) {
        _events->Publish(Room::GlobalDaubEvent());
    }
    // Without a bingo, the points of the daubs aren't shown as rewards yet.
    EXPECT_THAT(_progress->GetPendingRewards(), IsEmpty());
    _events->Publish(Room::GlobalBingoEvent());
    ASSERT_EQ(_progress->GetPendingRewards().size(), 1u);
    EXPECT_EQ(SkuExtensions::GetAmount(_progress->GetPendingRewards()[0]), 30) << "The summary multiplies them.";
    // Points reach the quest when the round is completed, not at the bingo.
    EXPECT_EQ(Quest(), "1: 0/40");
    _events->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
    EXPECT_EQ(Quest(), "2: 20/40");
    EXPECT_EQ(Coins(), 100);
    EXPECT_EQ(PendingCoins(), 100);
    EXPECT_THAT(Updates(), ElementsAre("e_1 +40", "e_2 +20"));
    EXPECT_THAT(_features.Resolve<TestAnalytics>()->Take(),
                Contains(R"(FEATURE_PROGRESSION {"FeatureName":"Quests","TierBefore":1,"TierAfter":2,)"
                         R"("MilestoneBefore":40,"MilestoneAfter":0})"));

    // A quest that gets just its points is followed by the next one. Points after the last quest are lost.
    Play(2);
    // Two daubs give 2 × 5 × 2 = 20 points, just what the second quest still needed, so the third
    // begins with none.
    EXPECT_EQ(Quest(), "3: 0/40");
    Play(25);
    EXPECT_EQ(Quest(), "done");
    // The third quest has an update of +0 for its start. Of the 250 points of the last round it
    // takes the 40 that it needs.
    EXPECT_THAT(Updates(), ElementsAre("e_1 +40", "e_2 +20", "e_2 +20", "e_3 +0", "e_3 +40"));
    EXPECT_EQ(Coins(), 300);
    Play(25);
    EXPECT_EQ(Coins(), 300);
}

TEST_F(QuestTests, ARoundWithoutBingoOrEndBringsNothing) {
    Say(Chain({Daub}));
    Start();
    // Three daubs without a bingo: their 15 points are dropped.
    Play(3, 0);
    for (const auto reason : {Room::RoundExitReason::Manual, Room::RoundExitReason::Error,
                              Room::RoundExitReason::RoundTimeOver, Room::RoundExitReason::ConnectionLost}) {
        // These rounds have a bingo, but none of them is finished, so the 15 points of each are
        // dropped too.
        Play(3, 1, reason);
    }
    EXPECT_EQ(Quest(), "1: 0/40");
    // A round that had begun before the quests did brings nothing, even with a bingo.
    Play(3);
    _events->Publish(Room::GlobalBingoEvent());
    _events->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
    // The 15 points are those of the last Play(3). The bingo and the completion after it have no
    // start of a round before them and add nothing.
    EXPECT_EQ(Quest(), "1: 15/40");
}

TEST_F(QuestTests, EachTargetCountsItsOwn) {
    // The round below has two daubs (7 on cell 12, 8 on cell 3), two power-ups, one charged
    // character, two bingos and one end, and each match gives one point. A bingo target ignores
    // its cells and gets 2. Numbers [7] with cells [3] get 0, because neither daub meets both. The
    // targets ask for 9 points so that no case fills its quest.
    const struct {
        const char* Target;
        int Expected;
    } cases[] = {
        {R"({"targetType":1,"pointPerAction":1,"targetPoints":9,"cells":[5]})", 2},
        {R"({"targetType":2,"pointPerAction":1,"targetPoints":9})", 2},
        {R"({"targetType":2,"pointPerAction":1,"targetPoints":9,"numbers":[7]})", 1},
        {R"({"targetType":2,"pointPerAction":1,"targetPoints":9,"numbers":[7],"cells":[3]})", 0},
        {R"({"targetType":3,"pointPerAction":1,"targetPoints":9})", 2},
        {R"({"targetType":3,"pointPerAction":1,"targetPoints":9,"types":["instantbingo","Bomb"]})", 1},
        {R"({"targetType":5,"pointPerAction":1,"targetPoints":9})", 1},
        {R"({"targetType":6,"pointPerAction":1,"targetPoints":9})", 1},
        {R"({"targetType":4,"pointPerAction":1,"targetPoints":9})", 0},
    };
    int event = 0;
    for (const auto& [target, expected] : cases) {
        SCOPED_TRACE(target);
        // A new event id for each case keeps the progress of the one before from going on.
        Say(Chain({target}), std::to_string(event++));
        Start();
        _events->Publish(Room::GlobalRoundStartedEvent());
        _events->Publish(Room::GlobalDaubEvent{.Number = 7, .CellIndex = 12});
        _events->Publish(Room::GlobalDaubEvent{.Number = 8, .CellIndex = 3});
        _events->Publish(Room::GlobalPowerUpUsedEvent{"InstantBingo"});
        _events->Publish(Room::GlobalPowerUpUsedEvent{"Cluster"});
        _events->Publish(Room::GlobalCharacterChargedEvent());
        _events->Publish(Room::GlobalBingoEvent());
        _events->Publish(Room::GlobalBingoEvent());
        _events->Publish(Room::GlobalRoundEndedEvent());
        _events->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
        EXPECT_EQ(Quest(), Text::Format("1: {0}/9", expected));
    }
}

TEST_F(QuestTests, GoesOnWhereThePlayerWas) {
    Say(Chain({Daub, Daub, Daub}));
    Start();
    // Nine daubs give 45 points: 40 for the first quest and 5 for the second.
    Play(9);
    EXPECT_EQ(Quest(), "2: 5/40");
    Start();
    EXPECT_EQ(Quest(), "2: 5/40");
    // After the restart the coins are in the balance and no longer pending.
    EXPECT_EQ(PendingCoins(), 0);
    Play(7);
    // Seven daubs give 35 points, which with the 5 from before the restart fill the second quest.
    EXPECT_EQ(Quest(), "3: 0/40");

    // The quest that the player works on keeps its target.
    Say(Chain({Round, Round, Round}));
    Start();
    // The target is still the 40 points of the saved quest, although quest 3 of the new chain asks
    // for 30.
    EXPECT_EQ(Quest(), "3: 0/40");

    // Another run of the event begins anew, and so does another event.
    Say(Chain({Round, Round}), "e", "2");
    Sync();
    EXPECT_EQ(Quest(), "1: 0/30");
    Play(0);
    // A round without daubs counts 10 points, since it is the end of the round that a Round target
    // counts.
    EXPECT_EQ(Quest(), "1: 10/30");
    Say(Chain({Daub}), "f");
    Sync();
    EXPECT_EQ(Quest(), "1: 0/40");
    // Paid for the first two quests of the first run. Neither the new run nor the new event takes
    // coins back or pays them again.
    EXPECT_EQ(Coins(), 200);
}

TEST_F(QuestTests, ComeAndGoWithTheirEvent) {
    Say(Chain({Daub, Daub}));
    Start();
    Play(9);
    // Goes past the end of the event, so that Initialize finds no running entry and suspends the
    // quests.
    _features.Game.StepFrame(100'000);
    _service->Initialize();
    EXPECT_EQ(Quest(), "none");
    EXPECT_EQ(PendingCoins(), 0) << "Nobody will show them any more.";

    // The second run begins 2000 seconds after the end of the first. The clock is 1800 seconds
    // past that end, so the run is still 200 seconds away at the first check and has begun after
    // the next step.
    _begins += 100'000 + 2000;
    Say(Chain({Daub, Daub}), "e", "2");
    Sync();
    EXPECT_EQ(Quest(), "none");
    _features.Game.StepFrame(2000);
    _service->Initialize();
    EXPECT_EQ(Quest(), "1: 0/40");
    EXPECT_EQ(Coins(), 100);
}

TEST_F(QuestTests, AnEventThatIsProlongedGoesOn) {
    Say(Chain({Daub, Daub}));
    Start();
    Play(9);
    _events->Publish(Room::GlobalRoundStartedEvent());
    // A daub in a round that is still going on when the event ends.
    _events->Publish(Room::GlobalDaubEvent());
    _events->Publish(Room::GlobalBingoEvent());
    _features.Game.StepFrame(100'000);
    _service->Initialize();
    EXPECT_EQ(Quest(), "none");
    EXPECT_THAT(_progress->GetPendingRewards(), IsEmpty()) << "No quest gets them.";
    // The same event and run with a later end, so its stored progress is still good.
    _lasts *= 2;
    Say(Chain({Daub, Daub}));
    Sync();
    EXPECT_EQ(Quest(), "2: 5/40");
    _events->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
    // The 5 points of the daub before the interruption count when the round is completed: 5 + 5 =
    // 10.
    EXPECT_EQ(Quest(), "2: 10/40");
}

TEST_F(QuestTests, AQuestOfAnotherDeviceFindsItsChain) {
    Say(Chain({Daub, Daub}));
    Start();
    const auto begin = [&] {
        // A record as another device would leave it: the third quest with 10 of 30 points, from a
        // chain that came after one recompletion. The chain known here has two quests, so the
        // quest isn't in it.
        _storage->SetJson(
            "daily_quests/state",
            R"({"eventId":"e","questId":"e_3","order":3,"status":"Active","recompletionIndex":1,"targetProgress":[)"
            R"({"target":"{\"targetType\":5,\"pointPerAction\":10,\"targetPoints\":30}","currentProgress":10}]})");
        // Empties the list of requests, so that the check below sees just those made from here on.
        _features.Server->TakeAsked();
        Start();
        _features.Game.Step(2);
        EXPECT_EQ(Quest(), "3: 10/30");
    };
    // The server still sends the chain that is done.
    begin();
    EXPECT_THAT(_features.Server->TakeAsked().back(), HasSubstr(R"("recompletionIndex":1)"));
    // The third quest here has the order and the target of the saved one, so Initialize takes over
    // this chain and keeps the 10 points.
    Say(Chain({Daub, Daub, Round, Daub}));
    Sync();
    EXPECT_EQ(Quest(), "3: 10/30");
    Play(0);
    Play(0);
    // Two rounds bring the quest from 10 to 30 points, and the queue goes on from the third quest,
    // not from the first.
    EXPECT_EQ(Quest(), "4: 0/40");
    EXPECT_EQ(Coins(), 100);

    // The chain doesn't have the quest any more, nor its reward, and yet the player can go on.
    Say(Chain({Daub, Daub}), "e", "1");
    begin();
    Play(0);
    Play(0);
    EXPECT_EQ(Quest(), "done");
    // Still the 100 coins from before: the quest was filled but its reward content is empty. With
    // no quest after the third, the chain is done.
    EXPECT_EQ(Coins(), 100);
}

TEST_F(QuestTests, AFinishedChainIsFollowedByAnotherOne) {
    Say(Chain({Daub}));
    Start();
    Play(8);
    EXPECT_EQ(Quest(), "done");
    _features.Server->TakeAsked();
    // The lobby has shown the end of the chain.
    _service->CompleteChainAndRequestRefresh();
    // The second call must not ask again, so there is just one request below.
    _service->CompleteChainAndRequestRefresh();
    _features.Game.Step(2);
    EXPECT_THAT(_features.Server->TakeAsked(), ElementsAre(HasSubstr(R"("recompletionIndex":1)")));
    _service->Initialize();
    EXPECT_EQ(Quest(), "done");

    // The same quests once more are no new chain, even if the server sends them as one.
    Say(Chain({Daub}));
    Sync();
    // The chain is compared by its content, so the new hash makes no difference.
    EXPECT_EQ(Quest(), "done");
    Start();
    // After a restart no chain is in memory, and the signature in the record is compared instead.
    EXPECT_EQ(Quest(), "done");

    // Another target makes it a new chain, and its first quest begins.
    Say(Chain({Round}));
    Sync();
    EXPECT_EQ(Quest(), "1: 0/30");
    Play(0);
    Start();
    EXPECT_EQ(Quest(), "1: 10/30");

    // Nobody has asked for the next chain yet, because the app was killed before the lobby showed the end of this one.
    Play(0);
    Play(0);
    // One round before the restart and two after it give the 30 points.
    EXPECT_EQ(Quest(), "done");
    _features.Server->TakeAsked();
    Start();
    _features.Game.Step(2);
    // The start itself asks for the next chain, since the record has no signature of a request,
    // and the index has gone from 1 to 2.
    EXPECT_THAT(_features.Server->TakeAsked().back(), HasSubstr(R"("recompletionIndex":2)"));
    EXPECT_EQ(Coins(), 200);
}

TEST_F(QuestTests, WhatCantBeStoredIsNeitherPaidNorRemembered) {
    Say(Chain({Daub, Daub}));
    const Annalo::CapturedLog log;
    Start();
    _features.Resolve<FullDisk>()->IsFull = true;
    // Four daubs give 20 points, which don't fill the quest, so nothing has to be paid.
    Play(4);
    EXPECT_EQ(Quest(), "1: 20/40") << "Points alone hold until they can be stored.";
    Play(8);
    // The 40 points of this round would fill the quest. Since that can't be stored, the quest
    // keeps its 20 points, with no coins and no update to show.
    EXPECT_EQ(Quest(), "1: 20/40");
    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(PendingCoins(), 0);
    EXPECT_THAT(Updates(), ElementsAre("e_1 +20"));
    _service->Suspend();
    _service->Initialize();
    EXPECT_EQ(Quest(), "1: 20/40") << "It keeps nobody from playing on.";
    _features.Resolve<FullDisk>()->IsFull = false;
    Play(8);
    // The 20 points and the 40 of this round fill the first quest and leave 20. The 40 points of
    // the round that failed before the suspension aren't among them.
    EXPECT_EQ(Quest(), "2: 20/40");
    EXPECT_EQ(Coins(), 100);
    Start();
    EXPECT_EQ(Quest(), "2: 20/40");
    EXPECT_EQ(Coins(), 100);

    // The points of a round aren't lost, and count once.
    for (const bool hasNextRound : {true, false}) {
        SCOPED_TRACE(hasNextRound);
        // A new event for each pass, so that both begin with an empty first quest.
        Say(Chain({Daub, Daub}), hasNextRound ? "f" : "g");
        Sync();
        const int before = Coins();
        _features.Resolve<FullDisk>()->IsFull = true;
        Play(9);
        EXPECT_EQ(Quest(), "1: 0/40");
        EXPECT_EQ(Coins(), before);
        _features.Resolve<FullDisk>()->IsFull = false;
        if (hasNextRound) {
            // One daub more: 45 + 5 = 50 points fill the first quest and leave 10 for the second.
            Play(1);
        }
        // Without another round, it is Initialize that makes up for what couldn't be stored: 45
        // points fill the quest and leave 5. The second call shows that they don't count twice.
        _service->Initialize();
        _service->Initialize();
        EXPECT_EQ(Quest(), hasNextRound ? "2: 10/40" : "2: 5/40");
        EXPECT_EQ(Coins(), before + 100);
    }
}

TEST_F(QuestTests, ADamagedRecordGoesOnWithWhatTheServerSays) {
    // The part of a record for the second quest that is damaged, and what the quest is after a
    // restart. A readable target is kept even with an unknown status, here 20 points instead of
    // the server's 40. An unreadable one is replaced by the server's, and the saved points stay.
    // Without any progress the quest begins at 0, and a completed one is followed by the third.
    const struct {
        const char* Damage;
        const char* Expected;
    } cases[] = {
        {R"("status":"Paused","targetProgress":[{"target":"{\"targetType\":2,\"pointPerAction\":1,\"targetPoints\":20}","currentProgress":5}])",
         "2: 5/20"},
        {R"("status":"Active","targetProgress":[{"target":"{]","currentProgress":5}])", "2: 5/40"},
        {R"("status":"Active","targetProgress":[{"target":"{\"targetType\":99}","currentProgress":5}])", "2: 5/40"},
        {R"("status":"Active","targetProgress":null)", "2: 0/40"},
        {R"("status":"Completed","targetProgress":null)", "3: 0/40"},
        // These quests have all the points that they ask for.
        {R"("status":"Active","targetProgress":[{"target":"{\"targetType\":2,\"pointPerAction\":1,\"targetPoints\":0}"}])",
         "3: 0/40"},
        {R"("status":"Active","targetProgress":[{"target":null,"currentProgress":40}])", "3: 0/40"},
    };
    Say(Chain({Daub, Daub, Daub}));
    const Annalo::CapturedLog log;
    for (const auto& [damage, expected] : cases) {
        SCOPED_TRACE(damage);
        // The first start gives a store to write the damaged record to, and the second one reads
        // it.
        Start();
        _storage->SetJson("daily_quests/state",
                          Text::Format(R"({"eventId":"e","questId":"e_2","order":2,{0}})", damage));
        Start();
        EXPECT_EQ(Quest(), expected);
    }
    // Paid for the last two cases, whose quests turn out to be full. The quest with the status
    // Completed isn't paid again.
    EXPECT_EQ(Coins(), 200);
}

TEST_F(QuestTests, QuestsThatAskForNothingArePaidAtOnce) {
    constexpr auto nothing = R"({"targetType":2,"pointPerAction":1,"targetPoints":0})";
    Say(Chain({nothing, nothing, Daub, nothing, Daub}));
    Start();
    // The first two quests need no points, so they are paid at the start, before a round is
    // played.
    EXPECT_EQ(Quest(), "3: 0/40");
    Play(8);
    // Eight daubs fill the third quest, and the fourth is passed at once.
    EXPECT_EQ(Quest(), "5: 0/40");
    // Four quests are paid, 100 coins each; the fifth is still open.
    EXPECT_EQ(Coins(), 400);
}

TEST_F(QuestTests, AChainNeedsQuestsThatCanBePlayed) {
    const auto configuration = Make<QuestFeatureConfiguration>();
    const auto isValid = [&](const std::string& json) {
        return configuration->IsValidData(configuration->ReadData(Json::Parse(json)));
    };
    // Odd values are accepted as long as they are there: an unknown target type, no points per
    // action, a negative goal and an empty list of rewards.
    EXPECT_TRUE(isValid(
        R"({"quests":[{"order":1,"targets":[{"targetType":7,"pointPerAction":0,"targetPoints":-1}],"rewards":[]}]})"));
    // One flaw each: no order, no rewards, no targets, a target without its points, a null among
    // the targets, and a chain with no quests at all.
    for (const auto* quest : {
             R"({"targets":[{"targetType":1,"pointPerAction":1,"targetPoints":1}],"rewards":[]})",
             R"({"order":1,"targets":[{"targetType":1,"pointPerAction":1,"targetPoints":1}]})",
             R"({"order":1,"targets":[],"rewards":[]})",
             R"({"order":1,"targets":[{"targetType":0}],"rewards":[]})",
             R"({"order":1,"targets":[{"targetType":1,"pointPerAction":1,"targetPoints":1},null],"rewards":[]})",
             "",
         }) {
        EXPECT_FALSE(isValid(Text::Format(R"({"quests":[{0}]})", quest))) << quest;
    }
}

}  // namespace Kavo::Features::Quest
