#include <gmock/gmock.h>

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/InviteFriends/InviteFriendsProgressPlanner.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::InviteFriends {

using testing::HasSubstr;
using testing::MatchesRegex;

namespace {

OvraCostOptionDataModel Cost(OvraCostOptionType type, int amount) {
    return {.Type = type, .SkuCostObject = {SkuExtensions::Create(SkuId::InviteFriendsBottle, amount)}};
}
OvraTierDataModel Tier(std::string id, std::vector<int> costs) {
    OvraTierDataModel tier{.TierId = id};
    for (std::size_t i = 0; i < costs.size(); i++) {
        tier.Milestones.push_back(
            {.Id = id + std::to_string(i + 1), .CostOptions = {Cost(OvraCostOptionType::Sku, costs[i])}});
    }
    return tier;
}

// Counts once. "2-3/3! a2" is the progress before and after, the size of the tier, "!" if that completes it, and the
// milestone reached last.
std::string Count(InviteFriendsRunState& state, const std::vector<OvraTierDataModel>& tiers) {
    const auto step = InviteFriendsProgressPlanner::TryConsumeStep(state, tiers);
    return step ? Text::Format("{0}-{1}/{2}{3} {4}", step->FromProgress, step->ToProgress, step->TotalMilestones,
                               step->IsTierCompleted ? "!" : "", state.CompletedMilestoneId.value_or(""))
                : "nothing";
}

InviteFriendsRunState Waiting(std::size_t count, int tier = 0, int progress = 0) {
    return {.CurrentTierIndex = tier,
            .CurrentTierProgress = progress,
            .InvitedFriends = std::make_shared<std::vector<InvitedFriend>>(count)};
}

}  // namespace

TEST(InviteFriendsProgressTests, FriendsFillOneTierAfterTheOther) {
    const std::vector tiers{Tier("a", {1, 2}), Tier("b", {2, 3})};
    auto state = Waiting(4, 0, 2);
    EXPECT_EQ(Count(state, tiers), "2-3/3! a2");
    EXPECT_EQ(state.CompletedTierId, "a");
    EXPECT_EQ(Count(state, tiers), "0-3/5 b1");
    EXPECT_EQ(Count(state, tiers), "nothing");
    EXPECT_EQ(state.WaitingCount(), 0u);

    // The first tier follows the last. The event may have fewer tiers than before, and a tier may have shrunk.
    state = Waiting(9, 7, 4);
    EXPECT_EQ(Count(state, tiers), "4-5/5! b2");
    EXPECT_EQ(state.CurrentTierIndex, 0);
    state = Waiting(1, 1, 8);
    EXPECT_EQ(Count(state, tiers), "nothing");
    EXPECT_EQ(state.WaitingCount(), 1u);
    EXPECT_EQ(Count(state, {}), "nothing");
}

TEST(InviteFriendsProgressTests, MilestonesCostWhatTheirFirstPriceInItemsSays) {
    auto tier = Tier("a", {1, 2, 3});
    std::string reached;
    for (int progress = 0; progress <= 7; progress++) {
        reached += InviteFriendsProgressPlanner::GetMilestoneId(tier.Milestones, progress - 1).value_or("-") + " ";
    }
    EXPECT_EQ(reached, "- a1 a1 a2 a2 a2 a3 a3 ");
    tier.Milestones[0].CostOptions = {Cost(OvraCostOptionType::Free, 9), Cost(OvraCostOptionType::Sku, 4),
                                      Cost(OvraCostOptionType::Sku, 7)};
    tier.Milestones[1].CostOptions = {Cost(OvraCostOptionType::RealMoney, 9)};
    EXPECT_EQ(InviteFriendsProgressPlanner::GetTotalMilestones(tier), 4 + 0 + 3);
}

// The server sends the friends who join page by page. Each friend counts once, whenever the pages come.
class InviteFriendsStateTests : public testing::Test {
protected:
    // Has the server send the friends from one number up to another.
    void SayPage(int from, int to, bool hasMore = false, const std::string& run = "1") {
        std::string joined;
        for (int i = from; i < to; i++) {
            joined += Text::Format(R"({0}{"name":"F{1}","avatarId":"3"})", i == from ? "" : ",", i);
        }
        _features.Server->Say(
            "invite_friends",
            Text::Format(R"({"eventId":"e","runId":"{0}","startTimeSec":1,"configuration":)", run) +
                R"({"tiers":[{"tierId":"a","milestones":[{"id":"m","costOptions":[{"type":"SKU",)"
                R"("skuCostObject":[{"skuId":15430013,"skuData":{"amount":3}}]}]}]}]})" +
                Text::Format(
                    R"(,"stateHash":"{0}-{1}-{2}","state":{"userJoinedEvents":[{3}],"nextOffset":{1},"hasMore":{4}}})",
                    from, to, run, joined, hasMore ? "true" : "false"));
    }
    std::string Sync() {
        _features.Server->TakeAsked();
        _features.Resolve<IFeatureRefreshRequester>()->RequestRefresh(InviteFriendsFeatureState::Id,
                                                                      RefreshMode::Enforce);
        return Asked();
    }
    // What the game asks the server for by itself; empty if nothing.
    std::string Asked() {
        _features.Game.Step(1.5);
        std::string asked;
        for (const auto& line : _features.Server->TakeAsked()) {
            asked += line;
        }
        return asked;
    }
    // Stages the next friends, and returns all who wait to be counted, such as "F0 F1 ".
    std::string Staged() {
        State()->StagePendingInvites();
        const auto runState = State()->LocalState();
        std::string names;
        for (std::size_t i = 0; runState && i < runState->WaitingCount(); i++) {
            names += (*runState->InvitedFriends)[i].Name + " ";
        }
        return names;
    }
    // Counts one step.
    void CountOn() {
        auto runState = *State()->LocalState();
        const auto entry = _features.Resolve<InviteFriendsFeatureConfiguration>()->GetActiveEntry();
        const auto step = InviteFriendsProgressPlanner::TryConsumeStep(runState, entry->Data->Tiers);
        State()->RecordProgressStep(runState, step && step->IsTierCompleted);
    }
    Ref<InviteFriendsFeatureState> State() { return _features.Resolve<InviteFriendsFeatureState>(); }

    TestFeatures _features{[](ContainerBuilder& builder) {
        builder.Register<InviteFriendsFeatureConfiguration>(Lifetime::Singleton)
            .As<InviteFriendsFeatureConfiguration, IFeatureConfiguration>();
        RegisterRemoteFeatureState<InviteFriendsFeatureState>(builder).As<IFeatureEventRequestParametersProvider>();
    }};
};

TEST_F(InviteFriendsStateTests, WhoJoinsWhileOthersAreCountedCountsOnce) {
    SayPage(0, 4);
    _features.Start();
    EXPECT_TRUE(State()->HasPendingInvites());
    EXPECT_EQ(Staged(), "F0 F1 F2 F3 ");
    CountOn();
    // The tier is complete. The game tells the server, which sends two more friends, but still from the old offset.
    SayPage(0, 6);
    const auto asked = Asked();
    EXPECT_THAT(asked, HasSubstr(R"("offset":0)"));
    EXPECT_THAT(asked, HasSubstr(R"("completedTierId":"a")"));
    EXPECT_EQ(Staged(), "F3 ");
    CountOn();
    EXPECT_EQ(State()->LocalState()->ConfirmedOffset, 4);
    EXPECT_FALSE(State()->HasPendingInvites()) << "That page has the counted ones, too.";
    EXPECT_EQ(Staged(), "");

    // The game asks for the page that it needs, also after a restart.
    {
        const Annalo::CapturedLog log;
        _features.Server->Error = std::make_exception_ptr(IoError("no network"));
        _features.Start();
        EXPECT_EQ(Staged(), "");
        _features.Server->Error = nullptr;
    }
    SayPage(4, 6);
    EXPECT_THAT(Sync(), HasSubstr(R"("offset":4)"));
    EXPECT_EQ(Staged(), "F4 F5 ");
    CountOn();
    EXPECT_EQ(State()->LocalState()->CurrentTierProgress, 0);
    EXPECT_EQ(State()->LocalState()->ConfirmedOffset, 6);
}

TEST_F(InviteFriendsStateTests, AFriendWhoCantBeReadCountsToo) {
    SayPage(0, 1);
    auto& page = _features.Server->Answer.Features[0].Events[0].State->as_object();
    page["userJoinedEvents"] = Json::Parse(R"([{"name":["F0"],"avatarId":"3"},null,{"name":"F2","avatarId":[]}])");
    _features.Start();
    EXPECT_TRUE(State()->HasPendingInvites());
    // The stored page has them, too.
    const Annalo::CapturedLog log;
    _features.Server->Error = std::make_exception_ptr(IoError("no network"));
    _features.Start();
    EXPECT_EQ(Staged(), "  F2 ");
    EXPECT_EQ(State()->LocalState()->InvitedFriends->front().Avatar, "3");
}

TEST_F(InviteFriendsStateTests, TheNextPageComesWhenOneIsCounted) {
    SayPage(0, 2, true);
    _features.Start();
    EXPECT_EQ(Staged(), "F0 F1 ");
    SayPage(2, 3);
    _features.Server->TakeAsked();
    CountOn();
    EXPECT_THAT(Asked(), HasSubstr(R"("offset":2)"));
    EXPECT_EQ(Staged(), "F2 ");
    CountOn();
    EXPECT_THAT(Asked(), HasSubstr(R"("offset":3)")) << "A tier is complete.";
    // An empty page only moves the offset on.
    SayPage(5, 5);
    Sync();
    EXPECT_TRUE(State()->HasPendingInvites());
    EXPECT_EQ(Staged(), "");
    EXPECT_EQ(State()->LocalState()->ConfirmedOffset, 5);
}

TEST_F(InviteFriendsStateTests, AStepWhoseRewardCantBeStoredIsStillToCome) {
    SayPage(0, 3);
    _features.Start();
    EXPECT_EQ(Staged(), "F0 F1 F2 ");
    auto runState = *State()->LocalState();
    const auto entry = _features.Resolve<InviteFriendsFeatureConfiguration>()->GetActiveEntry();
    ASSERT_TRUE(InviteFriendsProgressPlanner::TryConsumeStep(runState, entry->Data->Tiers)->IsTierCompleted);
    EXPECT_THROW(State()->StoreProgressStep(*_features.Resolve<IKeyValueStorage>(), runState, true,
                                            [] { throw InvalidOperationError("The disk is full."); }),
                 InvalidOperationError);
    EXPECT_EQ(Staged(), "F0 F1 F2 ");
    EXPECT_FALSE(State()->LocalState()->CompletedTierId);
}

TEST_F(InviteFriendsStateTests, ANewRunBeginsWithItsFirstFriend) {
    SayPage(0, 2);
    _features.Start();
    Staged();
    CountOn();
    // The game asks first for what follows the old run's friends, and then again from the beginning of the new run.
    SayPage(0, 5, false, "2");
    EXPECT_THAT(Sync(), MatchesRegex(R"(.*"offset":2.*"offset":0.*)"));
    EXPECT_EQ(Staged(), "F0 F1 F2 F3 F4 ");
}

}  // namespace Kavo::Features::InviteFriends
