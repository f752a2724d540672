#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Engine/Preferences.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Kavo/Core/UserState/StateRestoreService.h"
#include "Kavo/Core/UserState/UserStateSyncService.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// Answers what the test wants, a second later, and writes down what it was asked.
struct Server final : Object, IUserStateApiClient {
    Task<UserState::SyncResponse> SyncStateAsync(UserState::SyncRequest body, CancellationToken token) override {
        Requests.push_back(Json::Write(body));
        co_await Delay(Seconds, token);
        if (Error) {
            std::rethrow_exception(Error);
        }
        UserState::SyncResponse response;
        if (AppliesAll) {
            for (const auto& commit : body.ToCommit) {
                response.Features[commit.FeatureId] = {.Status = "APPLIED"};
            }
        }
        for (const auto& [partition, result] : Json::Read<UserState::SyncResponse>(Answer).Features) {
            response.Features[partition] = result;
        }
        co_return response;
    }
    std::vector<std::string> Take() { return std::exchange(Requests, {}); }

    std::string Answer = R"({"features":{}})";
    bool AppliesAll = true;
    std::exception_ptr Error;
    double Seconds = 1;
    std::vector<std::string> Requests;
};

struct Features final : Object, IFeaturesManager {
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    Task<> WaitForFirstSyncAsync(CancellationToken token) override { return UntilCancelled(std::move(token)); }
};

std::string Copy(const std::string& partition, int seqNum, const std::string& state) {
    return Text::Format(
        R"("{0}":{"status":"NEWER","version":{"t":1,"seqNum":{1}},"events":[{"eventId":"default","state":{2}}]})",
        partition, seqNum, state);
}

}  // namespace

class UserStateSyncTests : public testing::Test {
protected:
    UserStateSyncTests() { Start(); }
    ~UserStateSyncTests() override { _scope->Dispose(); }

    void Start() {
        if (_scope) {
            _scope->Dispose();
        }
        ContainerBuilder builder;
        builder.Install<StorageInstaller>();
        builder.RegisterInstance(_login).As<ILoginStateProvider>();
        builder.RegisterInstance(_server).As<IUserStateApiClient>();
        builder.RegisterInstance(_application).As<IAsyncApplicationStateMonitor>();
        builder.Register<Features>(Lifetime::Singleton).As<IFeaturesManager>();
        builder.Register<UserStateSyncService>(Lifetime::Singleton).As<IUserStateSync, IInitializable>();
        builder.Register<StateRestoreService>(Lifetime::Singleton).As<IStateRestoreService, IInitializable>();
        _scope = builder.Build();
        _storage = _scope->Resolve<IKeyValueStorage>();
        _sync = _scope->Resolve<IUserStateSync>();
    }
    // Logs in a player whose state is on the server.
    void Begin() {
        _storage->Set("wallet/coins", 5);
        _login->Succeed("anna");
        _game.Step(8);
        ASSERT_EQ(_storage->GetConfirmedVersion("wallet"), _storage->GetVersion("wallet"));
        _server->Take();
    }
    template <class T>
    T Await(Task<T> task, double seconds = 3) {
        _game.Step(seconds);
        return Outcome<T>(task.State()).Value();
    }

    TestGame _game;
    const Ref<TestLogin> _login = Make<TestLogin>();
    const Ref<Server> _server = Make<Server>();
    const Ref<ApplicationStateMonitor> _application = Make<ApplicationStateMonitor>();
    Ref<Resolver> _scope;
    Ref<IKeyValueStorage> _storage;
    Ref<IUserStateSync> _sync;
};

TEST_F(UserStateSyncTests, CommitsWhatChangedOnceItIsQuiet) {
    Begin();
    for (int change = 0; change < 10; change++) {
        _storage->Set("wallet/coins", change);
        _storage->Set("local/default/seen", change);
        _game.Step(1);
    }
    EXPECT_THAT(_server->Take(), IsEmpty());
    _game.Step(6);
    const auto requests = _server->Take();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_THAT(requests[0], HasSubstr(R"("eventId":"default","snapshotAfter":{"coins":9},"transactions":[{"id":")"));
    EXPECT_THAT(requests[0], HasSubstr(R"("type":"update","data":{"coins":)"));
    EXPECT_THAT(requests[0], testing::Not(HasSubstr("seen")));
    _storage->Set("local/default/seen", 0);
    _game.Step(10);
    EXPECT_THAT(_server->Take(), IsEmpty());
    // As long as changes follow without a pause, the sync waits up to half a minute.
    for (int change = 0; change < 20; change++) {
        _storage->Set("wallet/coins", 100 + change);
        _game.Step(2);
    }
    EXPECT_EQ(_server->Take().size(), 1u);
}

TEST_F(UserStateSyncTests, WhatFailsIsRepeatedEverMoreSeldom) {
    Begin();
    const Annalo::CapturedLog log;
    _server->Error = std::make_exception_ptr(JsonError("", "a page"));
    _storage->Set("wallet/coins", 6);
    const auto countIn = [&](int seconds) {
        for (int second = 0; second < seconds; second++) {
            _game.StepFrame(1);
        }
        return _server->Take().size();
    };
    EXPECT_EQ(countIn(60), 3u);
    EXPECT_EQ(countIn(1300), 5u);
    _server->Error = nullptr;
    EXPECT_EQ(countIn(600), 1u);
    EXPECT_EQ(_storage->GetConfirmedVersion("wallet"), _storage->GetVersion("wallet"));
    _server->Error = std::make_exception_ptr(JsonError("", "a page"));
    _storage->Set("wallet/coins", 7);
    EXPECT_EQ(countIn(25), 2u) << "Another failure is news.";
}

// Without the repetition, the server would get the change only together with the next one.
TEST_F(UserStateSyncTests, WhatAnAnswerLeavesOutIsSentAgain) {
    Begin();
    _server->AppliesAll = false;
    _storage->Set("wallet/coins", 6);
    _game.Step(8);
    EXPECT_EQ(_server->Take().size(), 1u);
    _server->AppliesAll = true;
    _game.Step(12);
    EXPECT_EQ(_server->Take().size(), 1u);
    EXPECT_EQ(_storage->GetConfirmedVersion("wallet"), _storage->GetVersion("wallet"));
    _game.Step(60);
    EXPECT_THAT(_server->Take(), IsEmpty());
}

TEST_F(UserStateSyncTests, TheServerMayAskForAPartitionOnceARun) {
    Begin();
    _server->Answer = R"({"features":{"wallet":{"status":"CLIENT_NEWER"}}})";
    for (int run = 0; run < 2; run++) {
        Await(_sync->SyncAsync({}));
        const auto requests = _server->Take();
        ASSERT_EQ(requests.size(), 2u);
        EXPECT_THAT(requests[1], HasSubstr(R"("toCommit":[{"featureId":"wallet")"));
    }
    _server->Answer = R"({"features":{"wallet":{"status":"REFUSED","reason":"FEATURE_NOT_ALLOWED"}}})";
    Await(_sync->SyncAsync({}));
    _server->Take();
    Await(_sync->SyncAsync({}));
    EXPECT_THAT(_server->Take(), ElementsAre(R"({"toCommit":[],"known":{}})"));
    _storage->Set("wallet/coins", 6);
    _game.Step(700);
    EXPECT_THAT(_server->Take(), IsEmpty());
}

TEST_F(UserStateSyncTests, TheNewerCopyCountsUnlessThePlayerHasGoneOn) {
    Begin();
    _storage->Set("room/number", 1);
    Await(_sync->SyncAsync({}));
    _server->Answer = "{\"features\":{" + Copy("wallet", 50, R"({"coins":70,"gems":null})") + "," +
                      Copy("room", 50, R"({"number":9})") + "," + Copy("saga", 1, R"({"island":{"name":"a"}})") + "}}";
    auto sync = _sync->SyncAsync({});
    _game.Step(0.5);
    _storage->Set("room/number", 2);
    Await(std::move(sync));
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 70);
    EXPECT_EQ(_storage->TryGet<int>("room/number"), 2);
    EXPECT_EQ(_storage->TryGetJson("saga/island"), R"({"name":"a"})");
}

TEST_F(UserStateSyncTests, WhatTheServerMustNotSendIsRefused) {
    Begin();
    const Annalo::CapturedLog log;
    _storage->Set("local/LoginData/lastUserId", "anna");
    _server->Answer = "{\"features\":{" + Copy("local/LoginData", 50, R"({"lastUserId":"eve"})") + "," +
                      Copy("local", 50, R"({"LoginData/lastUserId":"eve"})") + "," + Copy("", 50, R"({"a":1})") +
                      R"(,"room":{"status":"NEWER","version":{"t":1,"seqNum":9},"events":[]},)" +
                      R"("bingo":{"status":"NEWER","version":{"t":1,"seqNum":9223372036854775807},)" +
                      R"("events":[{"eventId":"default","state":{"bombs":1}}]},)" +
                      Copy("wallet", 50, R"({"coins_balance":1.5})") + "," + Copy("saga", 9, R"({"island":2})") + "}}";
    Await(_sync->SyncAsync({}));
    EXPECT_EQ(_storage->TryGet<std::string>("local/LoginData/lastUserId"), "anna");
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 5);
    EXPECT_THAT(_storage->GetPartitions(), UnorderedElementsAre("wallet", "saga"));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Server state of 'room' has no default event")));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Server state of 'wallet' has a balance that is no whole number")));
}

TEST_F(UserStateSyncTests, ADamagedValueKeepsNothingElseFromTheServer) {
    Begin();
    _storage->SetJson("saga/state.unreadable", "{\"isl");
    _storage->Set("saga/state", 3);
    _storage->Set("wallet/coins", 6);
    EXPECT_TRUE(Await(_sync->TrySyncPartitionAsync("wallet", {})));
    EXPECT_THAT(_server->Take(), ElementsAre(HasSubstr(R"("snapshotAfter":{"state":3})")));
}

TEST_F(UserStateSyncTests, TellsWhetherAPartitionHasArrived) {
    Begin();
    _storage->Set("wallet/coins", 6);
    EXPECT_TRUE(Await(_sync->TrySyncPartitionAsync("wallet", {})));

    _storage->Set("wallet/coins", 7);
    auto running = _sync->SyncAsync({});
    _game.Step(0.5);
    _storage->Set("wallet/coins", 8);
    EXPECT_TRUE(Await(_sync->TrySyncPartitionAsync("wallet", {}))) << "The running request lacks it.";

    _storage->Set("wallet/coins", 9);
    CancellationSource impatient;
    auto cancelled = _sync->TrySyncPartitionAsync("wallet", impatient.Token());
    impatient.Cancel();
    EXPECT_FALSE(Await(std::move(cancelled)));

    const Annalo::CapturedLog log;
    _storage->Set("wallet/coins", 10);
    _server->Error = std::make_exception_ptr(NoResponseError("away"));
    EXPECT_FALSE(Await(_sync->TrySyncPartitionAsync("wallet", {})));
    _server->Error = nullptr;
    _server->Answer = "{\"features\":{" + Copy("wallet", 99, R"({"coins":1})") + "}}";
    EXPECT_FALSE(Await(_sync->TrySyncPartitionAsync("wallet", {}))) << "It was replaced.";
}

TEST_F(UserStateSyncTests, AKnownPlayerGetsHisStateBackWithinTenSeconds) {
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    Start();
    const auto restore = _scope->Resolve<IStateRestoreService>();
    _storage->Set("wallet/coins", 20000);
    _server->Answer = "{\"features\":{" + Copy("wallet", 50, R"({"coins":70})") + "}}";
    auto restoring = restore->RestoreAsync({});
    _game.Step(2);
    EXPECT_FALSE(restoring.IsFinished());
    _login->Succeed("anna");
    _game.Step(1.1);
    EXPECT_TRUE(restoring.IsFinished());
    EXPECT_THAT(_server->Take(), ElementsAre(R"({"toCommit":[],"known":{}})"));
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 70);
    // What is left of the time goes to the features.
    auto configs = restore->WaitForConfigsAsync({});
    _game.Step(6);
    EXPECT_FALSE(configs.IsFinished());
    _game.Step(1.1);
    EXPECT_EQ(configs.Status(), TaskStatus::Completed);

    Start();
    const auto next = _scope->Resolve<IStateRestoreService>();
    EXPECT_TRUE(next->RestoreAsync({}).IsFinished());
    EXPECT_TRUE(next->WaitForConfigsAsync({}).IsFinished());
}

// The device has lost the player's state, and the server is slow: what he begins with meanwhile is nothing to what he
// had.
TEST_F(UserStateSyncTests, ALateAnswerStillBringsAllThatAKnownPlayerHad) {
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    Start();
    _server->Answer =
        "{\"features\":{" + Copy("wallet", 50, R"({"coins":50000})") + "," + Copy("room", 1, R"({"number":3})") + "}}";
    _server->Seconds = 12;
    _storage->Set("wallet/coins", 20000);
    _login->Succeed("anna");
    auto restoring = _scope->Resolve<IStateRestoreService>()->RestoreAsync({});
    _game.Step(9.9);
    EXPECT_FALSE(restoring.IsFinished());
    _game.Step(0.2);
    EXPECT_EQ(restoring.Status(), TaskStatus::Completed);
    for (int change = 0; change < 100; change++) {
        _storage->Set("wallet/coins", 10);
        _storage->Set("wallet/coins", 11);
    }
    _storage->Set("room/number", 1);
    _storage->Set("room/number", 2);
    _game.Step(3);
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 50000);
    EXPECT_EQ(_storage->TryGet<int>("room/number"), 3);
}

TEST_F(UserStateSyncTests, ARestoreThatIsRepeatedTakesNothingThatFollowedTheFirst) {
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    Start();
    _server->Answer = "{\"features\":{" + Copy("wallet", 50, R"({"coins":70})") + "}}";
    _login->Succeed("anna");
    _game.Step(2);
    ASSERT_EQ(_storage->TryGet<int>("wallet/coins"), 70);
    // The disk was too full to note that the restore is done.
    if (const auto transaction = _scope->Resolve<IDatabase>()->BeginTransaction()) {
        transaction->SetMeta("restore", "pending");
        transaction->Commit();
    }
    _storage->Set("wallet/coins", 80);
    Await(_sync->SyncAsync({}));
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 80);
    EXPECT_THAT(_server->Take().back(), HasSubstr(R"("snapshotAfter":{"coins":80})"));
}

TEST_F(UserStateSyncTests, WhatIsDamagedOnTheDeviceComesFromTheServer) {
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    Begin();
    _storage->Set("room/number", 1);
    Await(_sync->SyncAsync({}));
    _server->Take();
    if (const auto transaction = _scope->Resolve<IDatabase>()->BeginTransaction()) {
        transaction->Set("wallet/coins", "1");
        transaction->Commit();
    }
    const Annalo::CapturedLog log;
    _server->Answer =
        "{\"features\":{" + Copy("wallet", 1, R"({"coins":5})") + "," + Copy("room", 1, R"({"number":1})") + "}}";
    Start();
    for (int change = 0; change < 100; change++) {
        _storage->Set("wallet/gems", change);
    }
    _storage->Set("room/number", 2);
    _game.Step(1.5);
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 5);
    EXPECT_EQ(_storage->TryGet<int>("room/number"), 2) << "That was in order.";
    EXPECT_THAT(_server->Take(), ElementsAre(R"({"toCommit":[],"known":{}})", HasSubstr(R"("featureId":"room")")));
}

// The newest changes stood in the database's log, and that is lost.
TEST_F(UserStateSyncTests, AnOlderStoreCostsNothingThatTheServerHas) {
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    Begin();
    _scope->Dispose();
    const auto older = Files::Read(AppStorage::StateDatabasePath());
    Start();
    _storage->Set("wallet/coins", 50000);
    _storage->Set("room/number", 3);
    Await(_sync->SyncAsync({}));
    _scope->Dispose();
    Files::Write(AppStorage::StateDatabasePath(), older);
    const Annalo::CapturedLog log;
    _server->Answer =
        "{\"features\":{" + Copy("wallet", 2, R"({"coins":50000})") + "," + Copy("room", 1, R"({"number":3})") + "}}";
    for (int start = 0; start < 2; start++) {
        _server->Seconds = start == 0 ? 60 : 1;
        Start();
        for (int change = 0; change < 10; change++) {
            _storage->Set("wallet/coins", change);
            _storage->Set("room/number", 4 + change);
        }
        _game.Step(2);
    }
    EXPECT_EQ(_storage->TryGet<int>("wallet/coins"), 50000);
    EXPECT_EQ(_storage->TryGet<int>("room/number"), 3);
}

TEST_F(UserStateSyncTests, ANewPlayerWaitsForNobody) {
    const auto restore = _scope->Resolve<IStateRestoreService>();
    _storage->Set("wallet/coins", 20000);
    // The login was quicker than the restore.
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    EXPECT_TRUE(restore->RestoreAsync({}).IsFinished());
    EXPECT_TRUE(restore->WaitForConfigsAsync({}).IsFinished());
    _login->Succeed("anna");
    _game.Step(2);
    EXPECT_THAT(_server->Take(), ElementsAre(HasSubstr(R"("snapshotAfter":{"coins":20000})")));
    Start();
    EXPECT_TRUE(_scope->Resolve<IStateRestoreService>()->RestoreAsync({}).IsFinished());
}

}  // namespace Kavo::Core
