/*
 * Plays scenarios of a small feature with the key "goals" against one server entry, e1, and checks
 * what the feature, its state and its availability then show. The fixture starts the features with
 * that entry and finds the cheat in the registry, so the listing of cheats is exercised too. Each
 * test applies scenarios by their index and reads the result through the same services that the
 * game uses.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/CheatSystem/CheatsInstaller.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct GoalData {
    int Goal = 0;
};
BOOST_DESCRIBE_STRUCT(GoalData, (), (Goal))

class Goals final : public FeatureConfiguration<GoalData> {
public:
    std::string Key() const override { return "goals"; }

protected:
    // A zero goal is readable but not valid, which is what the scenario "Bad" relies on.
    bool IsValid(const GoalData& data) const override { return data.Goal > 0; }
};

class GoalsState final : public FeatureState<GoalData> {
public:
    std::string Key() const override { return "goals"; }

protected:
    // Null data is replaced by a new GoalData with a goal of 0, so a state that begins afresh
    // reads 0 instead of having no data.
    void Initialize(Ref<GoalData> data) override {
        FeatureState::Initialize(data ? std::move(data) : std::make_shared<GoalData>());
    }
};

class GoalsCheat final : public FeatureOverlayCheat<GoalData> {
public:
    GoalsCheat(Ref<Goals> goals, Ref<GoalsState> state, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(goals), std::move(overlay)), _state(std::move(state)) {}

private:
    // The tests pick scenarios by position: 0 runs at once, 1 starts later, 2 is permanent, 3 has
    // invalid data and 4 names a file that can't be loaded. New ones belong at the end. The
    // minimum level of "Always" has no effect, since the builder ignores launch settings for
    // permanent scenarios.
    std::vector<Builder> CreateScenarios() override {
        return {Launch("Active 24h").WithData({1}).WithMinLevel(3).WithState(_state),
                Launch("- Soon! -")
                    .WithData({2})
                    .WithStartDelay(600)
                    .WithDuration(60)
                    .WithTriggers({FeatureTrigger::BackToLobby}),
                Permanent("Always").WithData({3}).WithMinLevel(9), Launch("Bad").WithData({0}),
                Launch("Missing").WithDataFromFile("Configs/none")};
    }

    Ref<GoalsState> _state;
};

class FeatureOverlayTests : public testing::Test {
protected:
    FeatureOverlayTests() {
        _features.Server->Say("goals", R"({"eventId":"e1","startTimeSec":1767500000,"configuration":{"Goal":50}})");
        _features.Start();
        _cheat = _features.Resolve<FeatureOverlayCheatRegistry>()->Find("goals");
    }
    // The step lets the coroutine go on to its end. A finished task doesn't mean that the scenario
    // was applied, because ApplyAsync also finishes normally after a failure.
    void Apply(std::size_t scenario) {
        const auto applied = _cheat->ApplyAsync(_cheat->Scenarios().at(scenario));
        _features.Game.Step(0.1);
        EXPECT_TRUE(applied.IsFinished());
    }
    std::vector<std::string> EventIds() {
        std::vector<std::string> ids;
        for (const auto& entry : _features.Resolve<Goals>()->GetEntries()) {
            ids.push_back(entry->EventId);
        }
        return ids;
    }

    TestFeatures _features{[](ContainerBuilder& builder) {
        builder.Register<Goals>(Lifetime::Singleton).As<IFeatureConfiguration>();
        builder.Register<GoalsState>(Lifetime::Singleton).As<IFeatureState>();
        RegisterFeatureOverlayCheat<GoalsCheat>(builder);
    }};
    Ref<IFeatureOverlayCheat> _cheat;
};

}  // namespace

// Follows the state's goal through three scenarios: 7 is the player's own, 0 is the fresh start,
// and 100 is written during the scenario and must be lost with it.
TEST_F(FeatureOverlayTests, AScenarioTakesThePlaceOfTheOneBefore) {
    const auto goals = _features.Resolve<Goals>();
    const auto state = _features.Resolve<GoalsState>();
    state->Data()->Goal = 7;
    const auto now = ServerTime::UnixSeconds();
    Apply(0);
    auto entry = goals->GetEntry("cheat-active-24h");
    ASSERT_TRUE(entry);
    // The launch starts at now - 1 and ends at now + 86400, which makes 86401 seconds.
    EXPECT_EQ(*entry->EndTimeSec - *entry->StartTimeSec, 86'401);
    EXPECT_TRUE(entry->IsRunning());
    EXPECT_EQ(_features.Resolve<IFeatureAvailabilityService>()->GetAvailability("goals", entry->EventId)->MinLevel, 3);
    EXPECT_EQ(state->Data()->Goal, 0);
    state->Data()->Goal = 100;

    Apply(1);
    // Scenario 1 isolates no state, so ending scenario 0 brings back the player's 7.
    EXPECT_EQ(state->Data()->Goal, 7);
    entry = goals->GetEntry("cheat-soon");
    ASSERT_TRUE(entry);
    // The overlay reads the clock again after the test did, hence the tolerance of two seconds.
    EXPECT_NEAR(static_cast<double>(*entry->StartTimeSec), static_cast<double>(now + 600), 2);
    EXPECT_EQ(*entry->EndTimeSec, *entry->StartTimeSec + 60);
    EXPECT_THAT(*entry->Triggers, ElementsAre("back-to-lobby"));
    // This compares pointers, which works because the scenarios are built once and then kept.
    EXPECT_EQ(_cheat->ActiveScenario(), _cheat->Scenarios()[1]);

    Apply(2);
    // The permanent scenario comes in under the id "default" beside e1, while cheat-soon is gone.
    EXPECT_THAT(EventIds(), ElementsAre("e1", "default"));
    EXPECT_EQ(goals->GetEntry()->Data->Goal, 3);
    _cheat->Clear();
    EXPECT_THAT(EventIds(), ElementsAre("e1"));
    EXPECT_FALSE(_cheat->ActiveScenario());
}

TEST_F(FeatureOverlayTests, TheServersEntriesStayHiddenWhateverIsApplied) {
    const auto availability = _features.Resolve<IFeatureAvailabilityService>();
    EXPECT_TRUE(_cheat->IsServerEntryEnabled("e1"));
    _cheat->SetServerEntryEnabled("e1", false);
    EXPECT_THAT(EventIds(), ElementsAre());
    Apply(0);
    // The scenario's entry stays visible, because the hiding layer lies before the one that adds
    // it.
    _cheat->SetServerEntriesEnabled(false);
    EXPECT_THAT(EventIds(), ElementsAre("cheat-active-24h"));
    EXPECT_EQ(availability->GetAvailabilities("goals").size(), 1);
    // Switching all entries on lifts only the general hiding. The one set for e1 alone still
    // holds, as the next checks show.
    _cheat->SetServerEntriesEnabled(true);
    _cheat->Clear();
    EXPECT_FALSE(_cheat->IsServerEntryEnabled("e1"));
    // The list of server entries ignores hiding, so that a hidden entry can still be found and
    // switched on again.
    EXPECT_EQ(_cheat->GetServerEntries().size(), 1);
    _cheat->SetServerEntryEnabled("e1", true);
    EXPECT_THAT(EventIds(), ElementsAre("e1"));
}

TEST_F(FeatureOverlayTests, AScenarioThatFailsIsLoggedAndChangesNothing) {
    // Gives the failing scenarios something to leave untouched. The log is captured only
    // afterwards, so it holds nothing but their two lines.
    Apply(2);
    const Annalo::CapturedLog log;
    Apply(3);
    Apply(4);
    EXPECT_EQ(_cheat->ActiveScenario(), _cheat->Scenarios()[2]);
    const auto lines = log.Lines();
    ASSERT_EQ(lines.size(), 2);
    EXPECT_THAT(lines[0], HasSubstr("Overlay scenario 'Bad' of 'goals' has invalid data."));
    EXPECT_THAT(lines[1], HasSubstr("Failed to apply overlay scenario 'Missing' of 'goals'"));
    // Without a source of data, the scenario already fails when it is built, not when it is
    // applied.
    EXPECT_THROW(FeatureOverlayScenarioBuilder<GoalData>("Empty", false).Build(), InvalidOperationError);
}

}  // namespace Kavo::Core
