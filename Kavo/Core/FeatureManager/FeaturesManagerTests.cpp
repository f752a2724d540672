/*
 * Runs features through starts, syncs and restarts against a test server whose answers each test
 * sets. The usual path is to put an answer into the server, call Start, change the answer, call
 * Sync, and compare the events and the player's state with what is expected. A second Start stands
 * for a restart of the app, so what it shows has to come from the disk or from the server's
 * current answer. Configurations and the player's states are stored apart, which lets a test
 * delete the first and keep the second, as on another phone.
 */
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Engine/Assets/Assets.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureRetirementState.h"
#include "Kavo/Core/FeatureManager/IFeatureEligibilityService.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

struct QuestData {
    int Goal = 0;
};
BOOST_DESCRIBE_STRUCT(QuestData, (), (Goal))

class Quests final : public FeatureConfiguration<QuestData>, public IFeatureEventRequestParametersProvider {
public:
    std::string Key() const override { return "quests"; }
    std::string FeatureKey() const override { return Key(); }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override {
        // Only "e1" has a parameter. TheServerHearsWhatTheGameHas looks for it in the request as
        // "parameters":{"done":3}.
        return eventId == "e1" ? OrderedMap<std::string, JsonValue>{{"done", 3}} : OrderedMap<std::string, JsonValue>();
    }
    // "e1:5, default:7"
    std::string Goals() const {
        std::string goals;
        for (const auto& entry : GetStoredEntries()) {
            // The cast relies on this feature's entries holding QuestData, the type it is declared
            // with.
            goals += (goals.empty() ? "" : ", ") + entry->EventId + ":" +
                     std::to_string(static_cast<const QuestData*>(entry->Data.get())->Goal);
        }
        return goals;
    }

protected:
    // Zero is also the default of Goal, so a record that names no goal is refused like one that
    // says 0.
    bool IsValid(const QuestData& data) const override { return data.Goal > 0; }
};

class Progress final : public FeatureRetirementState<> {
public:
    // The key names the storage partition too: this state is stored as "quests/state".
    std::string Key() const override { return "quests"; }
};

// Its partition has another name than the feature.
class Streak final : public FeatureRetirementState<> {
public:
    std::string Key() const override { return "streak"; }
    std::string FeatureKey() const override { return "quests"; }
};

// Has only what the server sends, and is stored under "local/user_profile/state".
class Profile final : public RemoteFeatureState<QuestData> {
public:
    std::string FeatureKey() const override { return "user_profile"; }
};

// Empty, because the tests with cups are about the state. The server sends {} as the
// configuration.
struct CupData {};
BOOST_DESCRIBE_STRUCT(CupData, (), ())

class Cups final : public FeatureConfiguration<CupData> {
public:
    std::string Key() const override { return "cups"; }
};

// The first type is the player's own part and the second the server's, which Goals shows side by
// side.
class CupState final : public RemoteFeatureState<QuestData, QuestData> {
public:
    std::string FeatureKey() const override { return "cups"; }
    using RemoteFeatureState::SetLocal;
    // "own 1, server's 2"
    std::string Goals() const {
        auto goalOf = [](const Ref<const QuestData>& data) { return data ? std::to_string(data->Goal) : "none"; };
        return "own " + goalOf(GetLocal("e1")) + ", server's " + goalOf(GetRemote("e1"));
    }
};

}  // namespace

// One feature, from the first start of the app on.
class FeaturesManagerTests : public testing::Test {
protected:
    // The server's time when the test begins.
    static constexpr std::int64_t Now = 1'767'600'000;

    // The shipped configuration has the goal 1, so "default:1" in a test means that the game fell
    // back on it or still has it. It has to be in place before Start.
    FeaturesManagerTests() {
        Files::CreateFolder(_assets.Path / "Streaming/Configs");
        Files::Write(_assets.Path / "Streaming/Configs/quests.json", R"({"Goal":1})");
        Assets::Open(_assets.Path);
    }

    static std::string Event(const std::string& id, const std::string& more) {
        // The start is 1000 s before Now, so the event is running already. The text in "more"
        // follows a comma, so it must hold at least one field.
        return R"({"eventId":")" + id + R"(","startTimeSec":1767599000,)" + more + "}";
    }
    std::filesystem::path File(const char* name) const { return AppStorage::ConfigurationsDirectory() / name; }
    void Start() {
        _features.Start();
        // Fetched again after each start, so that a test doesn't go on looking at the objects of
        // the start before.
        _quests = _features.Resolve<Quests>();
        _progress = _features.Resolve<Progress>();
        _storage = _features.Resolve<IKeyValueStorage>();
    }
    // Syncs everything once more.
    void Sync() {
        // A change of the room sets off the sync, and the step gives the answer time to arrive and
        // be applied.
        _features.Room->RoomChanged().Raise();
        _features.Game.Step(0.1);
    }

    TestFeatures _features{[](ContainerBuilder& builder) {
        builder.Register<Quests>(Lifetime::Singleton)
            .As<IFeatureConfiguration, IFeatureEventRequestParametersProvider>();
        builder.Register<Progress>(Lifetime::Singleton).As<IFeatureState>();
        builder.Register<Streak>(Lifetime::Singleton).As<IFeatureState>();
        RegisterRemoteFeatureState<Profile>(builder);
    }};
    const TestFolder _assets;
    // Bound to the server inside _features, so it has to be declared after that member.
    TestFeatureServer& _server = *_features.Server;
    Ref<Quests> _quests;
    Ref<Progress> _progress;
    Ref<IKeyValueStorage> _storage;
};

TEST_F(FeaturesManagerTests, ADamagedConfigurationMakesWayForTheShippedOne) {
    _server.Say("quests", Event("default", R"("configHash":"h","configuration":{"Goal":5})"));
    Start();
    EXPECT_EQ(_quests->Goals(), "default:5");
    const auto saved = Files::Read(File("quests.json"));
    // With the server down, what the following starts show can only come from the saved file or
    // the shipped one.
    _server.Error = std::make_exception_ptr(IoError("no server"));

    // Each case puts another text into the saved file. A bare record without the event list is
    // read as the default event. An empty list and "null" are no errors and give way to the
    // shipped goal 1, while text that is cut off, of another type or not valid is reported as
    // well.
    const struct {
        const char* What;
        std::string Saved;
        const char* Goals;
        bool IsError;
    } cases[] = {
        {"saved", saved, "default:5", false},
        {"a bare record", R"({"Goal":3})", "default:3", false},
        {"no events", R"({"$featureConfig":1,"Entries":[]})", "default:1", false},
        {"nothing", "null", "default:1", false},
        {"cut off", saved.substr(0, 40), "default:1", true},
        {"another type", R"({"Goal":"many"})", "default:1", true},
        {"no longer valid", R"({"$featureConfig":1,"Entries":[{"Data":{"Goal":0}}]})", "default:1", true},
    };
    for (const auto& each : cases) {
        Files::Write(File("quests.json"), each.Saved);
        const Annalo::CapturedLog log;
        // Drops the requests of the start before, so that the check of the hash sees only those of
        // this case.
        _server.TakeAsked();
        Start();
        EXPECT_EQ(_quests->Goals(), each.Goals) << each.What;
        // A file that couldn't be read is gone after the start, and the others stay.
        EXPECT_EQ(Files::Exists(File("quests.json")), !each.IsError) << each.What;
        const auto failure = Contains(HasSubstr("Failed to read feature data 'quests'"));
        // Both branches of the conditional need one type, which the explicit Matcher gives them.
        EXPECT_THAT(log.Lines(), each.IsError ? testing::Matcher<std::vector<std::string>>(failure) : Not(failure));
        // The server sends the configuration again unless the game names the configuration's hash.
        const auto hash = Contains(HasSubstr(R"("configHash":"h")"));
        EXPECT_THAT(_server.Asked, each.Saved == saved ? testing::Matcher<std::vector<std::string>>(hash) : Not(hash))
            << each.What;
    }
}

TEST_F(FeaturesManagerTests, StatesAreSavedForTheirEventAndFollowTheStore) {
    Start();
    _progress->AddRetired("e1");
    EXPECT_EQ(_storage->TryGetJson("quests/state"), R"({"retired_event_ids":["e1"]})");
    // The event's id went from the save signal through FeaturesManager::Save into the transaction.
    EXPECT_EQ(_storage->GetTransactions("quests").back().SubPartition, "e1");
    {
        // Leaves its scope without a commit, so the storage discards the write of "e2" and the
        // state has to go back to what is stored.
        auto transaction = _storage->BeginTransaction();
        _progress->AddRetired("e2");
    }
    _features.Game.StepFrame();
    EXPECT_FALSE(_progress->IsRetired("e2")) << "Its transaction was discarded.";
    int changes = 0;
    const auto changed = _progress->Changed().Subscribe([&] { changes++; });
    // Another partition whose name only begins alike. It must not count as a change, so one change
    // is expected after both replacements.
    _storage->ReplacePartition("quests_of_others", {{"state", "{}"}}, {1, 1});
    _storage->ReplacePartition("quests", {{"state", R"({"retired_event_ids":["e3"]})"}}, {1, 5});
    _features.Game.StepFrame();
    EXPECT_TRUE(_progress->IsRetired("e3") && !_progress->IsRetired("e1"));
    EXPECT_EQ(changes, 1);
    // The restart shows that the replaced partition was stored and not just handed to the state.
    Start();
    EXPECT_TRUE(_progress->IsRetired("e3"));
}

TEST_F(FeaturesManagerTests, AnUnreadableStateIsKeptWhenTheNextIsSaved) {
    Start();
    const Annalo::CapturedLog log;
    _progress->AddRetired("e1");
    // A number where a list belongs can't be read.
    _storage->ReplacePartition("quests", {{"state", R"({"retired_event_ids":7})"}}, {1, 5});
    _features.Game.StepFrame();
    EXPECT_TRUE(_progress->IsRetired("e1")) << "It goes on with what it has.";
    Start();
    // After the restart there is no earlier data in memory to go on with, so the state begins
    // empty.
    EXPECT_FALSE(_progress->IsRetired("e1"));
    EXPECT_THAT(_features.Analytics->Take(), Contains(HasSubstr(R"("Operation":"load","FeatureKey":"quests")")));
    {
        // An open transaction on the database makes the save throw. "e2" stays in memory all the
        // same, and the unreadable data still counts as not yet copied.
        const auto blocking = _features.Resolve<IDatabase>()->BeginTransaction();
        EXPECT_THROW(_progress->AddRetired("e2"), InvalidOperationError);
    }
    _progress->AddRetired("e3");
    // The second save matters: the copy must still hold the 7 and not the data that "e3" wrote.
    _progress->AddRetired("e4");
    EXPECT_EQ(_storage->TryGetJson("quests/state"), R"({"retired_event_ids":["e2","e3","e4"]})");
    EXPECT_EQ(_storage->TryGetJson("quests/state.unreadable"), R"({"retired_event_ids":7})");
}

TEST_F(FeaturesManagerTests, AStateThatCantBeStoredWithItsRewardGoesBack) {
    Start();
    const Annalo::CapturedLog log;
    {
        const auto blocking = _features.Resolve<IDatabase>()->BeginTransaction();
        // The retired event and the coins share this transaction, so they have to be stored
        // together or not at all.
        auto transaction = _storage->BeginTransaction();
        _progress->AddRetired("e1");
        _storage->Set("wallet/coins", 5);
        EXPECT_THROW(transaction.Commit(), InvalidOperationError);
    }
    // No frame runs after the failed commit, so the state must be back at once.
    EXPECT_FALSE(_progress->IsRetired("e1"));
}

// Another phone has played the new run already, or this one was killed before it had saved it.
TEST_F(FeaturesManagerTests, ANewRunArrivesAlsoWhereThePlayersStateKnowsIt) {
    _server.Say("quests", Event("e1", R"("runId":"1","configHash":"h1","configuration":{"Goal":5})"));
    Start();
    // The state is retired for run "2" before the game has heard of that run from the server.
    _storage->ReplacePartition(
        "quests", {{"state", R"({"retired_event_ids":["e1"]})"}, {"state.runs", R"({"e1":"2"})"}}, {1, 50});
    // The new run comes once without a configuration, as the hash is unchanged, and once with it.
    for (const auto* configuration : {"", R"(,"configuration":{"Goal":5})"}) {
        _server.Say("quests", Event("e1", R"("runId":"2","configHash":"h1","endTimeSec":1767700000)" +
                                              std::string(configuration)));
        Sync();
        // The new end shows that the entry was updated even though the state knew the run already.
        EXPECT_EQ(_quests->GetEntry("e1")->EndTimeSec, 1767700000) << configuration;
        EXPECT_TRUE(_progress->IsRetired("e1")) << "The state is about this run.";
        // Puts the entry back to run "1", so that run "2" is new again in the second round.
        _quests->ApplyConfiguration({.Data = _quests->GetEntry("e1")->Data, .EventId = "e1", .RunId = "1"});
    }
}

// Each partition is restored by itself, so each must know which runs its states are about.
TEST_F(FeaturesManagerTests, EachStateKnowsItsRunWhereverItIsStored) {
    const auto say = [&](const char* run) {
        _server.Say("quests", Event("e1", std::string(R"("configuration":{"Goal":5},"runId":")") + run + "\""));
    };
    say("1");
    Start();
    _progress->AddRetired("e1");
    // Both states belong to the feature "quests", but each keeps its runs in its own partition.
    _features.Resolve<Streak>()->AddRetired("e1");
    const auto json = [&](const char* key) { return _storage->TryGetJson(key).value_or(""); };
    EXPECT_EQ(json("streak/state.runs"), R"({"e1":"1"})");

    // The stored states come from another phone, where "quests" was in the second run already, and "streak" still in
    // the first.
    const OrderedMap<std::string, std::string> streak{{"state", json("streak/state")},
                                                      {"state.runs", json("streak/state.runs")}};
    // Only the configurations go. The player's states survive, so "quests/state" can still be read
    // after the start.
    Files::DeleteFolder(AppStorage::ConfigurationsDirectory());
    _server.Answer = {};
    Start();
    _storage->ReplacePartition("quests", {{"state", json("quests/state")}, {"state.runs", R"({"e1":"2"})"}}, {1, 50});
    _storage->ReplacePartition("streak", streak, {1, 50});
    say("2");
    Sync();
    // Run "2" arrives. The state in "quests" is about that run and stays, while the one in
    // "streak" is about run "1" and is cleared.
    EXPECT_TRUE(_progress->IsRetired("e1"));
    EXPECT_FALSE(_features.Resolve<Streak>()->IsRetired("e1")) << "That was in the first run.";
}

// The player's own part ends with a run, but the server's part stays if the answer repeats its
// hash. The values go from own 5 and server's 1 in run "1" to none and 1 in run "2".
TEST(FeaturesManagerRemoteStateTests, ANewRunKeepsWhatTheServerLeavesOutAsUnchanged) {
    TestFeatures features([](ContainerBuilder& builder) {
        builder.Register<Cups>(Lifetime::Singleton).As<IFeatureConfiguration>();
        RegisterRemoteFeatureState<CupState>(builder);
    });
    auto say = [&](const std::string& more) {
        features.Server->Say("cups", R"({"eventId":"e1","startTimeSec":1767599000,"configuration":{},)" + more + "}");
    };
    auto sync = [&] {
        features.Room->RoomChanged().Raise();
        features.Game.Step(0.1);
    };
    say(R"("runId":"1","stateHash":"s1","state":{"Goal":1})");
    features.Start();
    const auto state = features.Resolve<CupState>();
    state->SetLocal("e1", {5});
    EXPECT_EQ(state->Goals(), "own 5, server's 1");
    say(R"("runId":"2","stateHash":"s1")");
    sync();
    EXPECT_EQ(state->Goals(), "own none, server's 1");
    state->SetLocal("e1", {6});
    // Without a hash the answer doesn't call the old state unchanged, so run "3" clears the
    // server's part too.
    say(R"("runId":"3")");
    sync();
    EXPECT_EQ(state->Goals(), "own none, server's none");

    // If another phone's progress arrives while the server's answer is being stored, both are kept.
    say(R"("runId":"4","stateHash":"s4","state":{"Goal":4})");
    // Raised without the step that sync() takes, so that the replacement comes before the next
    // frame.
    features.Room->RoomChanged().Raise();
    features.Resolve<IKeyValueStorage>()->ReplacePartition(
        "cups", {{"state", R"({"Events":{"e1":{"Local":{"Goal":7}}}})"}}, {1, 50});
    EXPECT_EQ(state->Goals(), "own 7, server's 4");
    // The step lets pending work finish, which must not undo either part.
    features.Game.Step(0.1);
    EXPECT_EQ(state->Goals(), "own 7, server's 4");
}

TEST_F(FeaturesManagerTests, FeaturesHearOfWhatIsAvailableWhenItChanges) {
    _server.Say("quests", Event("e1", R"("configuration":{"Goal":5})"));
    _server.Available.AvailableFeatures.clear();
    Start();
    const auto service = _features.Resolve<IFeatureEligibilityService>();
    // Subscribed before the counting listener, to show that its exception doesn't keep the next
    // one from being called.
    const auto broken = service->Ready().Subscribe([] { throw IoError("broken"); });
    int changes = 0;
    const auto changed = service->Ready().Subscribe([&] { changes++; });
    // Nothing is available before or after this sync, so there is no change to tell.
    Sync();
    EXPECT_EQ(changes, 0);
    _server.Available.AvailableFeatures = {{"quests", {{.Id = "e1", .MinLevel = 5}}}};
    Sync();
    EXPECT_EQ(changes, 1);
    _server.Available.AvailableFeatures = {{"quests", {{.Id = "e1", .MinLevel = 1}}}};
    Sync();
    // The second sync brings the same list and must not count, which leaves two changes.
    Sync();
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(service->IsEligible(_quests->IFeatureConfiguration::GetEntry("e1")));
    // One error for each of the two changes, both from the broken listener.
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("IOException : broken", "IOException : broken"));
}

TEST_F(FeaturesManagerTests, AnOddLaunchCostsNeitherItsEventNorAnother) {
    // Goes through the JSON reader, because the odd values couldn't be written into the typed
    // response.
    const auto sayAvailable = [&](const std::string& features) {
        _server.Available = Json::Read<GetAvailableFeaturesResponse>(R"({"availableFeatures":[)" + features + "]}");
    };
    const std::string e2 = R"({"id":"e2","minLevel":1,"status":"ACTIVE","startDate":0})";
    const auto launches = [&](const std::string& e1) {
        // Puts the given fields into the launch of "e1" and always adds a sound "e2" beside it.
        return R"({"id":"quests","launches":[{"id":"e1",)" + e1 + "}," + e2 + "]}";
    };
    _server.Say("quests",
                Event("e1", R"("configuration":{"Goal":5})") + "," + Event("e2", R"("configuration":{"Goal":6})"));
    // Lists the eligible ids without a separator: "e1e2" for both, "" for neither.
    const auto eligible = [&] {
        std::string events;
        for (const auto* id : {"e1", "e2"}) {
            const auto entry = _quests->IFeatureConfiguration::GetEntry(id);
            events += _features.Resolve<IFeatureEligibilityService>()->IsEligible(entry) ? id : "";
        }
        return events;
    };
    for (const auto& odd : {launches(R"("minLevel":1,"status":"PAUSED","startDate":0)"),
                            launches(R"("minLevel":"high","status":"ACTIVE","startDate":0)"),
                            launches(R"("minLevel":1,"status":"ACTIVE","startDate":"soon")"),
                            R"({"id":"quests","launches":[{"minLevel":1},)" + e2 + "]}",
                            std::string(R"({"id":"quests","launches":"none"})"), std::string(R"({"launches":[]})")}) {
        SCOPED_TRACE(odd);
        // The text "e2" is there only if the damage is limited to one launch, and then "e2" must
        // still be eligible. In the last two cases the whole feature is odd, and neither event is.
        const bool isOneOdd = odd.find("e2") != std::string::npos;
        sayAvailable(odd + R"(,{"id":"cups","launches":[]})");
        Start();
        EXPECT_EQ(eligible(), isOneOdd ? "e2" : "");
        sayAvailable(launches(R"("minLevel":1,"status":"ACTIVE","startDate":0)"));
        Sync();
        EXPECT_EQ(eligible(), "e1e2");
        // The same odd list comes once more, this time after a good one, and takes nothing away.
        sayAvailable(odd);
        Sync();
        EXPECT_EQ(eligible(), "e1e2") << "What was known stays.";
    }
}

TEST_F(FeaturesManagerTests, WhatTheGameShipsOutlivesAnAnswerWithoutIt) {
    _server.Say("quests", "");
    Start();
    const auto isEligible = [&] {
        return _features.Resolve<IFeatureEligibilityService>()->IsEligible(_quests->IFeatureConfiguration::GetEntry());
    };
    EXPECT_TRUE(isEligible());
    // Takes the list away and keeps it, so that it can be put back below.
    const auto available = std::exchange(_server.Available.AvailableFeatures, {});
    Sync();
    EXPECT_EQ(_quests->Goals(), "default:1") << "Rooms can't be played without theirs.";
    EXPECT_FALSE(isEligible());
    _server.Available.AvailableFeatures = available;
    Sync();
    EXPECT_TRUE(isEligible());
    // A missing entry only makes the event ineligible, but a launch that is explicitly inactive
    // ends even the shipped one.
    _server.Available.AvailableFeatures[0].Launches[0].Status = FeatureLaunchStatus::Inactive;
    Sync();
    EXPECT_EQ(_quests->Goals(), "");
}

TEST_F(FeaturesManagerTests, TheServersAnswerReplacesWhatTheGameHas) {
    const auto first = Event("e1", R"("runId":"1","configHash":"h1","configuration":{"Goal":5},"cooldown":2)");
    // Events is the server's second answer, after "first" has been applied. IsNewRun says whether
    // the retired mark of "e1" must go. An unchanged run and hash make the content irrelevant, so
    // the goal 6 is ignored there, while the same hash with a new run lets it in. An event that is
    // refused changes neither the goals nor the run.
    const struct {
        const char* What;
        std::string Events;
        std::string Error;
        const char* Goals;
        bool IsNewRun;
    } cases[] = {
        {"the same", Event("e1", R"("runId":"1","configHash":"h1")"), "", "default:1, e1:5", false},
        {"changed", Event("e1", R"("runId":"1","configHash":"h2","configuration":{"Goal":6})"), "", "default:1, e1:6",
         false},
        {"current in spite of its content", Event("e1", R"("runId":"1","configHash":"h1","configuration":{"Goal":6})"),
         "", "default:1, e1:5", false},
        {"a new run with the old content", Event("e1", R"("runId":"2","configHash":"h1")"), "", "default:1, e1:5",
         true},
        {"a new run", Event("e1", R"("runId":"2","configHash":"h1","configuration":{"Goal":6})"), "", "default:1, e1:6",
         true},
        {"not valid", Event("e1", R"("runId":"2","configHash":"h2","configuration":{"Goal":0})"), "", "default:1, e1:5",
         false},
        {"without a start", R"({"eventId":"e1","runId":"2","startTimeSec":0,"configuration":{"Goal":6}})", "",
         "default:1, e1:5", false},
        {"of another type", Event("e1", R"("runId":"2","configuration":{"Goal":"many"})"), "", "default:1, e1:5",
         false},
        {"over, as another began", Event("e2", R"("configuration":{"Goal":7})"), "", "default:1, e2:7", false},
        {"over", "", "", "default:1", false},
        {"failed", "", R"("eventId":"e1",)", "default:1, e1:5", false},
        {"all failed", "", R"("eventId":"",)", "default:1, e1:5", false},
    };
    for (const auto& each : cases) {
        const testing::ScopedTrace trace(__FILE__, __LINE__, each.What);
        Files::DeleteFolder(AppStorage::ConfigurationsDirectory());
        _server.Answer.Errors.clear();
        _server.Say("quests", first);
        Start();
        EXPECT_EQ(_quests->Goals(), "default:1, e1:5");
        // Marked before the second answer, so that the mark shows afterwards whether the game saw
        // a new run.
        _progress->AddRetired("e1");
        _server.Say("quests", each.Events);
        if (!each.Error.empty()) {
            // An error that names "e1" and one with an empty id, for the whole feature, both keep
            // the event, unlike an empty answer without an error.
            _server.Answer.Errors = Json::Read<std::vector<FeatureErrorDataModel>>(
                R"([{"featureKey":"quests",)" + each.Error + R"("code":"FEATURE_NOT_FOUND","message":""}])");
        }
        // All events are available, because one that isn't would end, too.
        _server.Available.AvailableFeatures.front() = {"quests", {{.Id = "e1"}, {.Id = "e2"}, {.Id = "default"}}};
        Sync();
        EXPECT_EQ(_quests->Goals(), each.Goals);
        EXPECT_EQ(_progress->IsRetired("e1"), !each.IsNewRun);
        if (const auto entry = _quests->GetEntry("e1"); entry && each.IsNewRun) {
            // A configuration in the answer replaces the old entry with its cooldown. Without one
            // the old content is carried over, and with it the cooldown of 2.
            EXPECT_EQ(entry->Cooldown,
                      _server.Answer.Features[0].Events[0].Configuration ? std::nullopt : std::optional(2));
        }
        // The server now says nothing about the feature, so the goals after the restart have to
        // come from the disk.
        _server.Answer = {};
        Start();
        EXPECT_EQ(_quests->Goals(), each.Goals) << "after a restart";
        // The marks lie in the player's storage, which deleting the configurations doesn't touch,
        // so they would reach into the next case.
        _progress->ClearRetired();
    }
}

TEST_F(FeaturesManagerTests, WhatCantBeReadTakesNoEventFromTheGame) {
    // The goal is also used as the hash, so the request for "e1" with the goal 5 can be recognised
    // by "configHash":"5".
    const auto event = [](const char* id, const char* goal) {
        return Event(id, std::string(R"("configHash":")") + goal + R"(","configuration":{"Goal":)" + goal + "}");
    };
    const auto sync = [&](const std::string& events) {
        _server.Say("quests", events);
        // Lists all the ids as available, so that no event ends for lack of a launch.
        _server.Available.AvailableFeatures.back() = {"quests", {{.Id = "e1"}, {.Id = "e2"}, {.Id = "e3"}}};
        Sync();
        return _quests->Goals();
    };
    const Annalo::CapturedLog log;
    // An "e1" with a broken field, two entries that are no events at all, and an "e3" whose
    // content is of another type.
    for (const auto& odd : {Event("e1", R"("cooldown":"long")"), std::string("7"), std::string("null"),
                            Event("e3", R"("configuration":{"Goal":"many"})")}) {
        SCOPED_TRACE(odd);
        Files::DeleteFolder(AppStorage::ConfigurationsDirectory());
        _server.Say("quests", event("e1", "5") + "," + event("e2", "6"));
        Start();
        // While one entry can't be read, the absence of "e1" isn't taken as its end. The readable
        // "e2" is still updated from 6 to 7.
        EXPECT_EQ(sync(event("e2", "7") + "," + odd), "default:1, e1:5, e2:7");
        _server.TakeAsked();
        EXPECT_EQ(sync(event("e2", "7")), "default:1, e2:7") << "Now the server says so.";
        // The request was made while the game still had "e1", and so it names the event with its
        // hash.
        EXPECT_THAT(_server.TakeAsked(), Contains(HasSubstr(R"({"eventId":"e1","configHash":"5")")));
    }

    // A feature that can't be read, or of which the state of one event can't.
    _server.Answer = Json::Read<GetFeaturesStateResponse>(
        R"({"features":[{"featureKey":"quests","events":7},{"featureKey":"user_profile","events":[
            {"eventId":"default","stateHash":"a","state":{"Goal":9}},
            {"eventId":"e1","stateHash":"b","state":{"Goal":8}}]}],"errors":[]})");
    Sync();
    // The events of "quests" are a number here, so the feature keeps what it had, while the
    // profile in the same answer is read.
    EXPECT_EQ(_quests->Goals(), "default:1, e2:7");
    const auto profile = _features.Resolve<Profile>();
    ASSERT_TRUE(profile->GetRemote("e1"));
    _server.Say("user_profile", R"({"eventId":"default","stateHash":"c","state":{"Goal":"many"}})");
    Sync();
    // The new state can't be read, so the old 9 stays, as does "e1", which this answer doesn't
    // mention.
    EXPECT_EQ(profile->GetRemote()->Goal, 9);
    EXPECT_TRUE(profile->GetRemote("e1"));
    // An odd entry in the list of errors isn't skipped: the whole answer fails.
    EXPECT_THROW(Json::Read<GetFeaturesStateResponse>(R"({"features":[],"errors":[7]})"), JsonError);
}

TEST_F(FeaturesManagerTests, WhatThePlayerDidBelongsToOneRun) {
    const auto run = [](const char* id) {
        return Event("e1", std::string(R"("configuration":{"Goal":5},"runId":")") + id + "\"");
    };
    _server.Say("quests", run("1"));
    Start();
    _progress->AddRetired("e1");
    // The event is gone for a while: the server says so, or fails to name it.
    _server.Say("quests", "");
    Sync();
    EXPECT_EQ(_quests->Goals(), "default:1");
    _server.Say("quests", run("1"));
    Sync();
    // The same run came back, so what the player did in it still counts.
    EXPECT_TRUE(_progress->IsRetired("e1"));
    _server.Say("quests", "");
    Sync();
    _server.Say("quests", run("2"));
    Sync();
    // This time another run follows the gap, and the mark goes.
    EXPECT_FALSE(_progress->IsRetired("e1"));

    // On another phone there is only what the server keeps of the player.
    _progress->AddRetired("e1");
    Files::DeleteFolder(AppStorage::ConfigurationsDirectory());
    Start();
    // The state itself knows that it is about run "2", so the mark holds without a stored
    // configuration to compare with.
    EXPECT_TRUE(_progress->IsRetired("e1"));
    Files::DeleteFolder(AppStorage::ConfigurationsDirectory());
    // The configuration is missing again, but now the server names run "3", which differs from the
    // run the state remembers.
    _server.Say("quests", run("3"));
    Start();
    EXPECT_FALSE(_progress->IsRetired("e1"));
}

TEST_F(FeaturesManagerTests, AnEventThatIsOverStaysSoWithoutTheServer) {
    _server.Say("quests", Event("e1", R"("configHash":"h1","configuration":{"Goal":5})"));
    Start();
    _server.Say("quests", "");
    Sync();
    const Annalo::CapturedLog log;
    _server.Error = std::make_exception_ptr(IoError("no server"));
    Start();
    // The end of "e1" was stored at the sync. Otherwise the file would bring the event back as
    // long as the server can't be reached.
    EXPECT_EQ(_quests->Goals(), "default:1");
}

TEST_F(FeaturesManagerTests, ThePlayerMayBeginBeforeTheServerIsHeard) {
    Start();
    // The shipped event has no run yet when the player retires it.
    _progress->AddRetired("default");
    _server.Say("quests", R"({"eventId":"default","runId":"1","configuration":{"Goal":5}})");
    Sync();
    EXPECT_EQ(_quests->Goals(), "default:5");
    // The first run the server names is taken as the one the player began, so the mark stays. Only
    // the change from "1" to "2" clears it.
    EXPECT_TRUE(_progress->IsRetired("default"));
    _server.Say("quests", R"({"eventId":"default","runId":"2","configuration":{"Goal":5}})");
    Sync();
    EXPECT_FALSE(_progress->IsRetired("default"));
}

TEST_F(FeaturesManagerTests, AListenerThatFailsTakesTheEventFromNobody) {
    _server.Say("quests", Event("e1", R"("runId":"1","configHash":"h1","configuration":{"Goal":5})"));
    Start();
    _progress->AddRetired("e1");
    const auto fail = [] { throw IoError("broken"); };
    // Both broken listeners come before the one that sets isTold, which must be called
    // nonetheless.
    const auto broken = _quests->Changed().Subscribe(fail);
    const auto alsoBroken = _progress->Changed().Subscribe(fail);
    bool isTold = false;
    const auto other = _quests->Changed().Subscribe([&] { isTold = true; });
    _server.Say("quests", Event("e1", R"("runId":"2","configHash":"h2","configuration":{"Goal":6})"));
    Sync();
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("IOException : broken", "IOException : broken"));
    EXPECT_TRUE(isTold);
    _server.Answer = {};
    // With an empty answer, the restart shows that the new goal and the cleared mark were both
    // stored despite the exceptions.
    Start();
    EXPECT_EQ(_quests->Goals(), "default:1, e1:6");
    EXPECT_FALSE(_progress->IsRetired("e1"));
}

TEST_F(FeaturesManagerTests, AFeatureThatFailsTakesTheAnswerFromNoOther) {
    _server.Say("quests", Event("e1", R"("runId":"1","configHash":"h1","configuration":{"Goal":5})"));
    _server.Say("user_profile", R"({"eventId":"default","stateHash":"s1","state":{"Goal":9}})");
    Start();
    _progress->AddRetired("e1");
    // The new run clears the mark of "e1" and so triggers a save, which makes this listener throw
    // while the answer is being applied.
    const auto full = _progress->OnSaveTriggered().Subscribe([](const std::string&) { throw IoError("disk full"); });
    _server.Say("quests", Event("e1", R"("runId":"2","configHash":"h1")"));
    _server.Say("user_profile", R"({"eventId":"default","stateHash":"s2","state":{"Goal":10}})");
    const Annalo::CapturedLog log;
    Sync();
    // The profile comes from the same answer and has to be updated although "quests" failed.
    EXPECT_EQ(_features.Resolve<Profile>()->GetRemote()->Goal, 10);
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Failed to sync features from server --> IOException : disk full")));
}

TEST_F(FeaturesManagerTests, TheServerHearsWhatTheGameHas) {
    _server.Say("quests", Event("e1", R"("configHash":"h1","configuration":{"Goal":5})"));
    _server.Say("user_profile", R"({"eventId":"default","stateHash":"s1","state":{"Goal":9}})");
    Start();
    EXPECT_EQ(_features.Resolve<Profile>()->GetRemote()->Goal, 9);
    EXPECT_EQ(_storage->TryGetJson("local/user_profile/state"),
              R"({"Events":{"default":{"Local":null,"Remote":{"Goal":9},"Hash":"s1"}}})");
    // On the first start the game can name only its shipped event, which has no hash, and no event
    // of the profile.
    EXPECT_THAT(
        _server.TakeAsked(),
        ElementsAre(R"([{"featureKey":"quests","events":[{"eventId":"default"}]},{"featureKey":"user_profile"}])"));
    Start();
    // After the restart the request carries the stored hashes, so the server can leave out what
    // hasn't changed.
    EXPECT_THAT(_server.TakeAsked(),
                ElementsAre(R"([{"featureKey":"quests","events":[{"eventId":"e1","configHash":"h1","parameters":)"
                            R"({"done":3}},{"eventId":"default"}]},)"
                            R"({"featureKey":"user_profile","events":[{"eventId":"default","stateHash":"s1"}]}])"));

    const Annalo::CapturedLog log;
    const auto refreshes = _features.Resolve<IFeatureRefreshRequester>();
    refreshes->RequestRefresh("quests", "e1", RefreshMode::Enforce);
    _features.Game.Step(1.1);
    refreshes->RequestRefresh("somebody_elses", RefreshMode::Enforce);
    _features.Game.Step(1.1);
    // Exactly one request, for "e1": the unknown feature is logged but not asked for.
    EXPECT_THAT(_server.TakeAsked(),
                ElementsAre(HasSubstr(R"(events [{"featureKey":"quests","events":[{"eventId":"e1")")));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("unknown feature 'somebody_elses'")));
    // StartDate is in milliseconds, unlike Now, hence the factor. The launch would begin 1000 s
    // after the test does.
    _server.Available.AvailableFeatures = {
        {"quests", {{.Id = "e1", .Status = FeatureLaunchStatus::Legacy, .StartDate = (Now + 1000) * 1000}}}};
    Sync();
    EXPECT_THAT(_server.TakeAsked(), ElementsAre(Not(HasSubstr("quests")))) << "The server doesn't run it any more.";
}

TEST_F(FeaturesManagerTests, AStartWaitsForNoAnswer) {
    // Neither the login nor the server works here, and yet Start has to return.
    _features.Login->Fail(nullptr);
    _server.Error = std::make_exception_ptr(TimeoutError("too late"));
    Start();
    const auto manager = _features.Resolve<IFeaturesManager>();
    CancellationSource impatient;
    auto first = manager->WaitForFirstSyncAsync({});
    auto given = manager->WaitForFirstSyncAsync(impatient.Token());
    impatient.Cancel();
    // Cancelling one wait ends that one alone and leaves the other pending.
    EXPECT_EQ(given.Status(), TaskStatus::Cancelled);
    EXPECT_FALSE(first.IsFinished());
    const Annalo::CapturedLog log;
    _features.Login->Succeed("anna");
    _features.Game.Step(0.1);
    // The first sync counts as done even though it failed, so whoever waits for it isn't held up
    // by a server that doesn't answer.
    EXPECT_TRUE(first.IsFinished());
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Failed to sync features from server --> TimeoutException")));
    EXPECT_THAT(_features.Analytics->Take(), Contains(HasSubstr(R"("Result":"timeout")")));
}

TEST_F(FeaturesManagerTests, EventsBeginAndEndByTheServersClock) {
    // The event runs from 60 s to 120 s after Now.
    _server.Say("quests",
                R"({"eventId":"e1","startTimeSec":1767600060,"endTimeSec":1767600120,"configuration":{"Goal":5}})");
    Start();
    const auto timers = _features.Resolve<ITimerService>();
    std::string seen;
    const auto changed = _quests->Changed().Subscribe([&] {
        const auto entry = _quests->GetRunningEntry();
        const auto timerId = _quests->GetRunningCountdownTimerId();
        seen += (entry ? entry->EventId : "none") + " " +
                (timerId ? std::to_string(timers->GetTimer(*timerId)->RemainingTimeInSeconds()) : "-") + ";";
    });
    _server.TakeAsked();
    // Ten seconds before the start nothing may be announced.
    _features.Game.StepFrame(50);
    EXPECT_EQ(std::exchange(seen, {}), "");
    // The device's clock turns out to be 20 s late.
    ServerTime::Observe(ServerTime::UtcNow() + 20s, 0s);
    _features.Game.StepFrame();
    // 50 s have passed and the clock moves on by 20 s, so the event is 10 s old and has 50 s left.
    EXPECT_EQ(std::exchange(seen, {}), "e1 50;");
    ServerTime::Observe(ServerTime::UtcNow() + 30s, 0s);
    _features.Game.StepFrame();
    // Another correction of 30 s leaves about 20 s. The tolerance covers the frames run in
    // between.
    EXPECT_NEAR(timers->GetTimer("quests:e1")->RemainingTimeInSeconds(), 20, 1);
    EXPECT_THAT(_server.TakeAsked(), IsEmpty());
    _features.Game.Step(19.5);
    // The default event takes over and has no end, hence no countdown. As "seen" was emptied
    // before the second correction, this also shows that the correction raised no change of its
    // own.
    EXPECT_EQ(seen, "default -;");
    EXPECT_FALSE(timers->HasTimer("quests:e1"));
    _features.Game.Step(1.1);
    // The end of an event leads to one request, though the corrections of the clock led to none.
    EXPECT_EQ(_server.TakeAsked().size(), 1u) << "What comes next?";
}

TEST_F(FeaturesManagerTests, AnEventIsShownWhereAndWhenItMayBe) {
    // Ends with the name of the id field, so that each event below only adds its id and its own
    // fields.
    const auto start = R"({"startTimeSec":1767599000,"configuration":{"Goal":5},"eventId":)";
    _server.Say("quests", start + std::string(R"("open"},)") + start + R"("placed","placements":["elsewhere"]},)" +
                              start + R"("triggered","triggers":["back-to-lobby"],"cooldown":2},)" + start +
                              R"("late"})");
    // The last launch belongs to "late", which therefore needs level 12.
    _server.Available.AvailableFeatures[0].Launches.back().MinLevel = 12;
    Start();
    const auto service = _features.Resolve<IFeatureEligibilityService>();
    auto canPlace = [&](const char* id) {
        return service->IsEligibleToPlace(_quests->IFeatureConfiguration::GetEntry(id), FeaturePlacement::NavButton);
    };
    EXPECT_TRUE(service->IsReady() && canPlace("open"));
    // "placed" allows only another placement, "late" asks for a higher level, and "unknown" has no
    // entry.
    EXPECT_FALSE(canPlace("placed") || canPlace("late") || canPlace("unknown"));
    _features.Room->Number = 12;
    EXPECT_TRUE(canPlace("late"));

    const auto triggered = _quests->IFeatureConfiguration::GetEntry("triggered");
    auto canTrigger = [&](FeatureTrigger trigger) { return service->IsEligibleToTrigger(triggered, trigger); };
    EXPECT_TRUE(canTrigger(FeatureTrigger::BackToLobby));
    // Starts the cooldown of 2. The next two calls with BackToLobby are refused and the third is
    // allowed. The refusal for CoinsShortage, which the event doesn't list, isn't counted.
    service->CommitTriggerShown(triggered);
    EXPECT_FALSE(canTrigger(FeatureTrigger::BackToLobby));
    EXPECT_FALSE(canTrigger(FeatureTrigger::CoinsShortage));
    EXPECT_FALSE(canTrigger(FeatureTrigger::BackToLobby));
    EXPECT_TRUE(canTrigger(FeatureTrigger::BackToLobby)) << "It has let two pass.";

    // A launch that is no longer active takes its event along; what the server never listed has no launch to end.
    _server.Available.AvailableFeatures[0].Launches[1].Status = FeatureLaunchStatus::Inactive;
    _server.Answer = {};
    Sync();
    EXPECT_THAT(_quests->EventIds(), ElementsAre("default", "placed", "triggered", "late"));
}

}  // namespace Kavo::Core
