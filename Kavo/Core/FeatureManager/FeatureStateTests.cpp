#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct PointsData {
    int Points = 0;
};
BOOST_DESCRIBE_STRUCT(PointsData, (), (Points))

class PointsState final : public FeatureState<PointsData> {
public:
    std::string Key() const override { return "points"; }

protected:
    // Replaces null with fresh data, so a reset leaves zero points instead of no data at all.
    void Initialize(Ref<PointsData> data) override {
        FeatureState::Initialize(data ? std::move(data) : std::make_shared<PointsData>());
    }
};

class FinishedEvents final : public FeatureRetirementState<> {
public:
    std::string Key() const override { return "offers"; }
};

// What a state asks for and tells, since the last call.
class Told {
public:
    // The handlers capture this, so the object has to stay where it was made. The subscriptions
    // are declared after the lines and thus end before the lines are destroyed.
    explicit Told(IFeatureState& state)
        : _saved(state.OnSaveTriggered().Subscribe([this](const std::string& id) { _lines.push_back("save " + id); })),
          _changed(state.Changed().Subscribe([this] { _lines.push_back("changed"); })) {}
    std::vector<std::string> Take() { return std::exchange(_lines, {}); }

private:
    std::vector<std::string> _lines;
    Subscription _saved;
    Subscription _changed;
};

}  // namespace

TEST(FeatureStateTests, ASavedStateComesBackAndStartsAfreshWithANewRun) {
    auto state = Make<PointsState>();
    Told told(*state);
    // Without data ResetEvent returns before it initializes, saves or notifies.
    state->ResetEvent("e");
    EXPECT_THAT(told.Take(), IsEmpty()) << "It isn't initialized yet.";
    EXPECT_EQ(state->Serialize(), "null");
    state->Restore(Json::Parse(R"({"Points":5})"));
    state->Data()->Points++;
    state->Save("e");
    EXPECT_THAT(told.Take(), ElementsAre("save e"));
    EXPECT_EQ(state->Serialize(), R"({"Points":6})");
    // The reset passes null to Initialize, which makes new data, and only then saves and notifies.
    // Handlers therefore already see 0 points.
    state->ResetEvent("e");
    EXPECT_THAT(told.Take(), ElementsAre("save e", "changed"));
    EXPECT_EQ(state->Data()->Points, 0);
}

TEST(FeatureStateTests, TryingSomethingOutLeavesThePlayersStateAlone) {
    auto state = Make<PointsState>();
    state->Restore(Json::Parse(R"({"Points":5})"));
    Told told(*state);
    // The first isolation gets id 1 and the second id 2. Ending the first then finds 2 as the
    // current id and changes nothing, while ending the second brings the 5 points back.
    auto first = state->Isolate();
    state->Data()->Points = 100;
    // Raises nothing, as a save during an isolation is dropped; the empty list at the end depends
    // on it.
    state->Save();
    auto second = state->Isolate();
    EXPECT_EQ(state->Data()->Points, 0);
    first.Reset();
    EXPECT_EQ(state->Data()->Points, 0) << "A newer isolation has begun.";
    second.Reset();
    EXPECT_EQ(state->Data()->Points, 5);
    EXPECT_THAT(told.Take(), IsEmpty());
}

TEST(FeatureStateTests, WhatTheServerSendsMeanwhileReachesThePlayersState) {
    auto state = Make<PointsState>();
    state->Restore(Json::Parse(R"({"Points":5})"));
    Told told(*state);
    auto isolation = state->Isolate();
    state->Data()->Points = 100;
    // Restore works through ChangeOwnData, so the 7 goes to the player's data while Data() still
    // returns the scratch copy with 100.
    state->Restore(Json::Parse(R"({"Points":7})"));
    EXPECT_EQ(state->Data()->Points, 100);
    isolation.Reset();
    EXPECT_EQ(state->Data()->Points, 7);

    isolation = state->Isolate();
    state->Data()->Points = 100;
    // Without the wrapper the reset would clear the scratch copy instead, and its save would be
    // dropped.
    state->ChangeOwnData([&] { state->ResetEvent("e"); });
    EXPECT_EQ(state->Data()->Points, 100);
    EXPECT_THAT(told.Take(), ElementsAre("save e", "changed"));
    isolation.Reset();
    EXPECT_EQ(state->Data()->Points, 0);
}

TEST(FeatureStateTests, ANewRunBringsAFinishedEventBack) {
    auto state = Make<FinishedEvents>();
    Told told(*state);
    EXPECT_FALSE(state->IsRetired("e"));
    // Gives the state its data, which AddRetired needs: until then IsRetired is false because
    // there is no list to search.
    state->Restore(Json::Parse("{}"));
    Make<FeatureEntryRetirementHandle>(state, "e")->MarkRetired();
    // The event is already in the list, so the second call neither saves nor notifies, and only
    // one pair of lines is expected.
    state->AddRetired("e");
    EXPECT_TRUE(state->IsRetired("e"));
    EXPECT_THAT(told.Take(), ElementsAre("save e", "changed"));
    EXPECT_EQ(state->Serialize(), R"({"retired_event_ids":["e"]})");
    // Nothing is erased for an id that isn't in the list, and so nothing is saved.
    state->ResetEvent("another");
    EXPECT_THAT(told.Take(), IsEmpty());
    state->ResetEvent("e");
    EXPECT_FALSE(state->IsRetired("e"));
    EXPECT_THAT(told.Take(), ElementsAre("save e", "changed"));
    // The list is already empty after the reset, which ClearRetired recognizes by the old value
    // that it exchanges.
    state->ClearRetired();
    EXPECT_THAT(told.Take(), IsEmpty());
}

namespace {

class Configuration final : public FeatureConfiguration<PointsData> {
public:
    std::string Key() const override { return "offers"; }
};

// Has one switch for all entries, but still compares placements and triggers with the entry's wire
// keys, so the tracker's answers depend on both.
class Eligibility final : public Object, public IFeatureEligibilityService {
public:
    bool IsEligibleToPlace(const Ref<IFeatureConfigurationEntry>& entry, FeaturePlacement placement) const override {
        return IsEligible(entry) && Matches(entry->Placements, placement);
    }
    bool IsEligibleToTrigger(const Ref<IFeatureConfigurationEntry>& entry, FeatureTrigger trigger) override {
        return IsEligible(entry) && Matches(entry->Triggers, trigger);
    }
    void CommitTriggerShown(const Ref<IFeatureConfigurationEntry>&) override {}
    bool IsEligible(const Ref<IFeatureConfigurationEntry>&) const override { return IsAllowed; }
    bool IsReady() const override { return true; }
    Event<>& Ready() override { return _ready; }
    bool IsAllowed = true;

private:
    Event<> _ready;
};

class RoomProgress final : public Object, public IFeatureRoomProgressProvider {
public:
    int CurrentRoomNumber() const override { return 1; }
    Event<>& RoomChanged() override { return _roomChanged; }

private:
    Event<> _roomChanged;
};

}  // namespace

TEST(FeatureEligibilityTrackerTests, AsksTheServerThePlayerAndTheClock) {
    TestGame game;
    auto configuration = Make<Configuration>();
    auto eligibility = Make<Eligibility>();
    auto room = Make<RoomProgress>();
    auto finished = Make<FinishedEvents>();
    // Done before the subscription below, so it isn't among the counted changes. It also provides
    // the list that AddRetired writes to later.
    finished->Restore(nullptr);
    auto tracker = Make<FeatureEligibilityTracker>(configuration, eligibility, room, finished);
    int changes = 0;
    auto changed = tracker->Changed().Subscribe([&] { changes++; });

    EXPECT_FALSE(tracker->CanRun() || tracker->CanPlace(nullptr, FeaturePlacement::NavButton));
    const auto data = std::make_shared<PointsData>();
    // The two events differ on purpose: "a" has only a trigger and "b" only a placement.
    configuration->ApplyConfiguration({.Data = data, .EventId = "a", .Triggers = {{"coins-shortage"}}});
    configuration->ApplyConfiguration({.Data = data, .EventId = "b", .Placements = {{"nav-button"}}});
    const auto a = configuration->GetEntry("a");
    const auto b = configuration->GetEntry("b");
    EXPECT_TRUE(tracker->CanRun() && tracker->CanRun("b"));
    EXPECT_FALSE(tracker->CanRun("c"));
    EXPECT_TRUE(tracker->CanTrigger(a, FeatureTrigger::CoinsShortage));
    EXPECT_FALSE(tracker->CanTrigger(a, FeatureTrigger::BackToLobby));
    EXPECT_TRUE(tracker->CanPlace(b, FeaturePlacement::NavButton));

    finished->AddRetired("a");
    // CanRun() without an id is false although "b" is still eligible, so it doesn't tell whether
    // some entry could run.
    EXPECT_FALSE(tracker->CanRun() || tracker->CanTrigger(a, FeatureTrigger::CoinsShortage));
    EXPECT_THAT(tracker->GetEligibleEntries(), ElementsAre(b));
    eligibility->IsAllowed = false;
    EXPECT_THAT(tracker->GetEligibleEntries(), IsEmpty());

    // Two applied configurations and one retirement make 3. Setting IsAllowed raises no event, so
    // it adds nothing although it changes the answer.
    EXPECT_EQ(std::exchange(changes, 0), 3);
    room->RoomChanged().Raise();
    eligibility->Ready().Raise();
    EXPECT_EQ(changes, 2);
    // After this the tracker no longer passes on the room's event, and the count stays at 2.
    tracker->Dispose();
    room->RoomChanged().Raise();
    EXPECT_EQ(changes, 2);
}

}  // namespace Kavo::Core
