/*
 * Tests how a feature's configuration picks its active event, merges new data into old, survives
 * saving and restoring, and lets layers alter what the game sees. A small data type and
 * configuration play the part of a feature, and each test starts with an empty one. Entries go in
 * by ApplyLocal, ApplyConfiguration or Restore and are read back through the getters. Times are
 * given relative to now, and StepFrame moves the clock, so no test has to wait.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct PrizeData {
    int Prize = 0;
    std::vector<int> History;
};
BOOST_DESCRIBE_STRUCT(PrizeData, (), (Prize, History))

class PrizeConfiguration final : public FeatureConfiguration<PrizeData> {
public:
    std::string Key() const override { return "prizes"; }

protected:
    // Data that lacks a prize keeps the default of 0 and so counts as invalid, which the restore
    // cases rely on.
    bool IsValid(const PrizeData& data) const override { return data.Prize > 0; }
    // Leaves a trace of each merge: the replaced prize joins the history. An empty history
    // therefore shows that the data was taken over without a merge.
    PrizeData MergeData(const PrizeData& existing, const PrizeData& incoming) const override {
        auto merged = incoming;
        merged.History = existing.History;
        merged.History.push_back(existing.Prize);
        return merged;
    }
};

}  // namespace

class FeatureConfigurationTests : public testing::Test {
protected:
    // Hours from now.
    static std::optional<std::int64_t> At(double hours) {
        return ServerTime::UnixSeconds() + static_cast<std::int64_t>(hours * 3600);
    }
    static FeatureConfigurationEntryData Event(std::string eventId, int prize, std::optional<std::int64_t> start = {},
                                               std::optional<std::int64_t> end = {}) {
        return {.Data = std::make_shared<PrizeData>(PrizeData{prize}),
                .EventId = std::move(eventId),
                .StartTimeSec = start,
                .EndTimeSec = end};
    }
    // An active event needn't be running yet; the suffix lets one comparison check both.
    std::string ActiveEvent() const {
        const auto entry = _prizes->GetActiveEntry();
        return entry ? entry->EventId + (entry->IsRunning() ? "" : ", to come") : "none";
    }

    // Declared before the configuration, so it is built first and destroyed last.
    TestGame _game;
    const Ref<PrizeConfiguration> _prizes = Make<PrizeConfiguration>();
};

TEST_F(FeatureConfigurationTests, TheActiveEventFollowsTheClock) {
    EXPECT_EQ(ActiveEvent(), "none");
    _prizes->ApplyLocal({1});
    EXPECT_EQ(ActiveEvent(), "default");
    // This event has begun, but without data it can't displace the default entry.
    _prizes->ApplyConfiguration({.EventId = "without data", .StartTimeSec = At(-2)});
    EXPECT_EQ(ActiveEvent(), "default");
    _prizes->ApplyConfiguration(Event("next week", 3, At(100)));
    EXPECT_EQ(ActiveEvent(), "next week, to come") << "Events go before the default entry.";
    EXPECT_EQ(_prizes->GetRunningEntry(), nullptr);
    // Of two events to come, the one that starts sooner is active: in 1 hour, not in 100.
    _prizes->ApplyConfiguration(Event("soon", 2, At(1), At(2)));
    EXPECT_EQ(ActiveEvent(), "soon, to come");
    EXPECT_EQ(_prizes->GetRunningCountdownTimerId(), std::nullopt);
    _game.StepFrame(3600);
    EXPECT_EQ(ActiveEvent(), "soon");
    EXPECT_EQ(_prizes->GetRunningEntry()->Data->Prize, 2);
    EXPECT_EQ(_prizes->GetRunningCountdownTimerId(), "prizes:soon");
    // Two hours have passed in all, which is the end of "soon", so the later event is next again.
    _game.StepFrame(3600);
    EXPECT_EQ(ActiveEvent(), "next week, to come");
    // Zero counts as no time at all, for the start as for the end, and without an end there is no
    // countdown.
    _prizes->ApplyConfiguration(Event("endless", 4, 0, 0));
    EXPECT_EQ(ActiveEvent(), "endless") << "Without times it has always run.";
    EXPECT_EQ(_prizes->GetRunningCountdownTimerId(), std::nullopt);
}

TEST_F(FeatureConfigurationTests, OnlyTheSameRunIsMerged) {
    auto apply = [&](int prize, std::optional<std::string> run) {
        auto entry = Event("e", prize);
        entry.RunId = std::move(run);
        _prizes->ApplyConfiguration(entry);
        return _prizes->GetEntry("e")->Data->History;
    };
    EXPECT_THAT(apply(1, "a"), IsEmpty());
    EXPECT_THAT(apply(2, "a"), ElementsAre(1));
    // Run "b" doesn't inherit the prize 2 of run "a".
    EXPECT_THAT(apply(3, "b"), IsEmpty());
    // Losing the run id also makes it another run, but two entries without one belong together: 5
    // is merged with 4.
    EXPECT_THAT(apply(4, std::nullopt), IsEmpty());
    EXPECT_THAT(apply(5, std::nullopt), ElementsAre(4));
}

TEST_F(FeatureConfigurationTests, IsSavedAndRestored) {
    auto event = Event("e", 7, At(-1), At(1));
    event.RunId = "run";
    event.Placements = {"nav-button"};
    event.Cooldown = 2;
    _prizes->ApplyConfiguration(event);
    _prizes->ApplyLocal({5});
    const auto saved = _prizes->Serialize();

    auto restored = Make<PrizeConfiguration>();
    restored->Restore(Json::Parse(saved));
    // Equal texts cover the default entry too. The checks below make sure that the values weren't
    // already lost in saving.
    EXPECT_EQ(restored->Serialize(), saved);
    const auto entry = restored->GetEntry("e");
    EXPECT_EQ(entry->Data->Prize, 7);
    EXPECT_EQ(entry->Cooldown, 2);
    // The test set no feature key; the configuration supplied its own.
    EXPECT_EQ(entry->FeatureKey, "prizes");
    EXPECT_THAT(*entry->Placements, ElementsAre("nav-button"));
}

TEST_F(FeatureConfigurationTests, RestoresWhatIsSoundAndNothingElse) {
    // Bare data becomes the default entry if it is valid. Of the six entries in the last case, the
    // first two leave one default entry between them, the next three are dropped for what their
    // ids say, and "e" stays.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {R"({"Prize":3})", {"default"}},
        {R"({"Prize":0})", {}},
        {"[1]", {}},
        {"null", {}},
        {R"({"$featureConfig":true})", {}},
        {R"({"$featureConfig":1,"Entries":[{"Data":{"Prize":1}},{"EventId":"","Data":{"Prize":1}},
             {"EventId":"no start","Data":{"Prize":1}},{"EventId":"no data","StartTimeSec":5},
             {"EventId":"invalid","StartTimeSec":5,"Data":{}},{"EventId":"e","StartTimeSec":5,"Data":{"Prize":1}}]})",
         {"default", "e"}},
    };
    for (const auto& [json, eventIds] : cases) {
        // Put in before each restore to show that old events go even when nothing sound replaces
        // them.
        _prizes->ApplyConfiguration(Event("before", 1, 5));
        _prizes->Restore(Json::Parse(json));
        EXPECT_EQ(_prizes->EventIds(), eventIds) << json;
    }
    EXPECT_THROW(_prizes->Restore(Json::Parse(R"({"Prize":"many"})")), JsonError);
}

TEST_F(FeatureConfigurationTests, DevelopersHideEventsAndBringTheirOwn) {
    _prizes->ApplyConfiguration(Event("a", 1));
    _prizes->ApplyConfiguration(Event("b", 2));
    int changes = 0;
    auto changed = _prizes->Changed().Subscribe([&] { changes++; });
    // Looks up each listed entry again by id, so that both getters must agree, and resets the
    // count, so that each check sees only the changes since the last.
    auto shown = [&] {
        std::vector<std::string> events;
        for (const auto& entry : _prizes->GetEntries()) {
            events.push_back(entry->EventId + std::to_string(_prizes->GetEntry(entry->EventId)->Data->Prize));
        }
        return std::pair(events, std::exchange(changes, 0));
    };
    using Shown = std::pair<std::vector<std::string>, int>;

    auto hide = Make<EntryHideLayer>();
    auto own = Make<EntryOverrideLayer>();
    auto hiding = _prizes->Route().AddLayer(hide);
    auto adding = _prizes->Route().AddLayer(own);
    EXPECT_EQ(shown(), Shown({"a1", "b2"}, 2));
    hide->SetHidden("a", true);
    hide->SetHidden("a", true);
    EXPECT_EQ(shown(), Shown({"b2"}, 1));
    // This layer comes after the hiding one, so its "a" appears although "a" is hidden.
    own->Set(_prizes->CreateEntry(Event("a", 8)));
    own->Set(_prizes->CreateEntry(Event("b", 9)));
    EXPECT_EQ(shown(), Shown({"a8", "b9"}, 2));
    hide->SetAllHidden(true);
    own->Clear();
    // Clearing an empty layer raises nothing, which leaves two changes: hiding all and the first
    // Clear.
    own->Clear();
    EXPECT_EQ(shown(), Shown({}, 2));
    // The ids are those of the configuration itself, whatever the layers hide.
    EXPECT_THAT(_prizes->EventIds(), ElementsAre("a", "b"));
    hiding.Reset();
    EXPECT_EQ(shown(), Shown({"a1", "b2"}, 1));
}

}  // namespace Kavo::Core
