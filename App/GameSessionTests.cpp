/*
 * Plays number games against the test back end: a client sends numbers over a session, the back
 * end repeats each one together with the number of its server, and the tests compare the answers
 * with what was sent. The fixture uses the SkeinService of a child scope and gathers the answers
 * on the main thread. Two tests build a bare client with HostClients instead, to set delays and
 * log targets themselves. Waiting means stepping the app until a condition holds, so a finished
 * task or a filled container is what moves a test on.
 */
#include <numeric>

#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Base/Random.h"
#include "Engine/Host/Window.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Messaging/ClientHosting.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/Skein/SkeinInstaller.h"
#include "Kavo/Core/Skein/SkeinService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace App {

namespace {

// What the back end answers: said repeats the number that was sent, and server tells who answered,
// so a test can notice a lost message as well as a move.
struct GameAnswer {
    int server = 0;
    int said = 0;
};
// A member added to the struct has to be added here too, or code that goes by the description
// misses it.
BOOST_DESCRIBE_STRUCT(GameAnswer, (), (server, said))

}  // namespace

// Tests a feature that plays by game sessions, against the back end.
class GameSessionTests : public testing::Test {
protected:
    GameSessionTests() { Install(); }
    // Some tests have already disposed of the scope, so a second Dispose has to be harmless.
    ~GameSessionTests() override { _scope->Dispose(); }

    // Kept apart from the constructor because EndsWhileTheServerLetsItWait needs a new scope after
    // each one it has ended. It waits for the login first, so no test connects before the player
    // is logged in.
    void Install() {
        EXPECT_TRUE(_app.StepUntil([this] { return _app.Resolve<ILoginStateProvider>()->IsLoggedIn(); }));
        _scope = _app.Resolve<IScopeFactory>()->CreateScope(
            [](ContainerBuilder& builder) { builder.Install<SkeinInstaller>(); });
        _service = _scope->Resolve<SkeinService>();
        // On a second Install this assignment replaces the subscription that belonged to the ended
        // scope.
        _answered = _service->Subscribe<GameAnswer>("number", [this](const GameAnswer& answer) {
            // The containers have no lock, so the handler must run on the thread that reads them.
            EXPECT_TRUE(MainQueue::IsMainThread());
            _answers.push_back(answer.said);
            _servers.insert(answer.server);
        });
    }
    // Steps the app until the task has ended and returns its outcome, so the caller can choose
    // between the value, the error and Rethrow.
    template <class T>
    Outcome<T> Await(Task<T> task) {
        EXPECT_TRUE(_app.StepUntil([&] { return task.IsFinished(); }));
        return Outcome<T>(task.State());
    }
    void Connect() { EXPECT_TRUE(Await(_service->ConnectAsync("tiles", {{"level", 3}})).Value().IsSuccessful()); }
    // Doesn't wait for the single messages, so many can be under way at once. Whether they arrived
    // shows only in the answers.
    void Say(int first, int last) {
        for (int number = first; number <= last; number++) {
            Forget(_service->SendAsync("number", number));
        }
    }
    // Waits for at least count answers, but takes out all there are. A surplus answer that is
    // already there therefore spoils the comparison, and the next call starts from none.
    std::vector<int> Answers(std::size_t count) {
        EXPECT_TRUE(_app.StepUntil([&] { return _answers.size() >= count; }));
        return std::exchange(_answers, {});
    }
    // Both ends belong to the range: Numbers(1, 100) has 100 - 1 + 1 = 100 elements, and
    // Numbers(101, 101) has one.
    static std::vector<int> Numbers(int first, int last) {
        std::vector<int> numbers(last - first + 1);
        std::iota(numbers.begin(), numbers.end(), first);
        return numbers;
    }

    // Declared first and so destroyed last, after the scope, service and subscription that came
    // from it.
    TestApp _app;
    Ref<Resolver> _scope;
    Ref<SkeinService> _service;
    Subscription _answered;
    std::vector<int> _answers;
    std::set<int> _servers;
};

TEST_F(GameSessionTests, AGameIsPlayedWhereverItMoves) {
    Connect();
    EXPECT_TRUE(_service->IsConnected());
    Say(1, 50);
    // Lets the session get going, so that the move meets it while numbers may still be unanswered.
    EXPECT_TRUE(_app.StepUntil([this] { return _answers.size() > 5; }));
    _app.TellBackend("game-moves");
    Say(51, 100);
    // The move may change the order of the answers, but each number has to come exactly once.
    EXPECT_THAT(Answers(100), testing::UnorderedElementsAreArray(Numbers(1, 100)));
    Say(101, 101);
    EXPECT_EQ(Answers(1), Numbers(101, 101));
    // Answers came from both servers, so the move really took place.
    EXPECT_EQ(_servers, (std::set{1, 2}));

    // In the background the client has no connection. If the game disconnects there, the client doesn't reconnect.
    Window::Current().Pause();
    EXPECT_TRUE(_app.StepUntil([this] { return !_service->IsConnected(); }));
    // Sent without a connection: the message has to wait and be answered after the return to the
    // foreground.
    Say(102, 102);
    Window::Current().Resume();
    EXPECT_EQ(Answers(1), Numbers(102, 102));
    Window::Current().Pause();
    EXPECT_TRUE(_app.StepUntil([this] { return !_service->IsConnected(); }));
    Await(_service->DisconnectAsync()).Rethrow();
    Window::Current().Resume();
    // Gives a mistaken reconnect the time to show itself.
    _app.Play(std::chrono::milliseconds(100));
    EXPECT_FALSE(_service->IsConnected());
    // With the session ended, a message fails instead of waiting for a connection as 102 did.
    EXPECT_TRUE(As<InvalidOperationError>(Await(_service->SendAsync("number", 0)).Error()));

    // The subscriptions stay for the next session. Of two connects, the later one cancels the earlier one.
    auto overtaken = _service->ConnectAsync("tiles", {});
    Connect();
    EXPECT_TRUE(Await(std::move(overtaken)).Value().IsCanceled());
    const auto reconnected = Await(_service->ReconnectAsync([] { return ReadyTask(); })).Value();
    EXPECT_TRUE(reconnected.IsSuccessful());
    Say(103, 110);
    // Here the order counts too, as nothing disturbs the connection.
    EXPECT_EQ(Answers(8), Numbers(103, 110));
}

TEST_F(GameSessionTests, AFailedConnectIsNotTheLastOne) {
    CancellationSource cancelling;
    // So many failures that the connect is still trying when it is canceled. It must then report a
    // cancellation, not a failure.
    _app.Backend.Server->Fail({.path = "/kavo-skein-corbel-service", .calls = 1000, .status = 503});
    auto connecting = _service->ConnectAsync("tiles", {}, cancelling.Token());
    _app.Play(std::chrono::milliseconds(100));
    cancelling.Cancel();
    EXPECT_TRUE(Await(std::move(connecting)).Value().IsCanceled());
    _app.Backend.Server->ForgetFailures();
    // A game parameter named accessToken must not keep the connect from succeeding.
    EXPECT_TRUE(Await(_service->ConnectAsync("tiles", {{"accessToken", "mine"}})).Value().IsSuccessful());
    Say(1, 3);
    EXPECT_EQ(Answers(3), Numbers(1, 3));
    // Once the scope has ended, a connect returns a failed result, neither a canceled one nor an
    // exception.
    _scope->Dispose();
    EXPECT_TRUE(Await(_service->ConnectAsync("tiles", {})).Value().IsFailed());
}

// TestGame fails the test if a connect that is broken off leaves anything behind.
TEST_F(GameSessionTests, EndsWhileTheServerLetsItWait) {
    for (const auto* path : {"/kavo-skein-corbel-service", "/game-servers/1/auth", "/game-servers"}) {
        _app.Backend.Server->Fail({.path = path, .calls = 1000, .seconds = -1});
        // With 0 the scope ends before the app has played on, with 50 ms a request can be under
        // way. Three paths and two times make six broken connects.
        for (const int time : {0, 50}) {
            auto connecting = _service->ConnectAsync("tiles", {});
            _app.Play(std::chrono::milliseconds(time));
            _scope->Dispose();
            EXPECT_TRUE(Await(std::move(connecting)).Value().IsCanceled());
            Install();
        }
        _app.Backend.Server->ForgetFailures();
    }
    // If the server doesn't answer a disconnect, the end of the scope cuts it short. Otherwise it would take ten
    // seconds.
    Connect();
    _app.TellBackend("realtime-faults", R"("Silence")");
    Say(1, 1);
    _app.Play(std::chrono::milliseconds(100));
    auto leaving = _service->DisconnectAsync();
    // Lets the disconnect get under way, so that the scope ends in the middle of it.
    _app.Play(std::chrono::milliseconds(50));
    const auto began = std::chrono::steady_clock::now();
    _scope->Dispose();
    Await(std::move(leaving)).Rethrow();
    // Measured in real time. Eight seconds leave room for a slow machine and still lie below the
    // ten of an uncut disconnect.
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::seconds(8));
}

class GameSessionFaultsTests : public GameSessionTests, public testing::WithParamInterface<int> {
protected:
    // Causes a random fault or interruption, or has the back end move the game to another server.
    void Disturb(Random& random) {
        const std::array faults{"Cut", "Silence", "LateBeats", "NoBeats", "Error", "Close"};
        // The six faults take 0 to 5, a cut request for a game server 6, a pause 7. All higher
        // numbers move the game, which makes that the likeliest single choice.
        const auto choice = random.Next(static_cast<int>(faults.size()) + 6);
        if (choice < std::ssize(faults)) {
            // The back end takes the fault as a JSON string, hence the added quotes.
            _app.TellBackend("realtime-faults", '"' + std::string(faults[choice]) + '"');
        } else if (choice == std::ssize(faults)) {
            _app.Backend.Server->Fail({.path = "/game-servers", .cut = true});
        } else if (choice == std::ssize(faults) + 1) {
            Window::Current().Pause();
            _app.Play(std::chrono::milliseconds(random.Next(20)));
            Window::Current().Resume();
        } else {
            _app.TellBackend("game-moves");
        }
    }
};

TEST_P(GameSessionFaultsTests, EveryMessageIsAnswered) {
    const Annalo::CapturedLog log;  // takes the errors of connects that are tried again
    const auto subscriptions = Make<::Skein::V6::SkeinSubscriptions>();
    // This client has no service in between that brings answers to the main thread, so the handler
    // and the test share the set under a lock.
    std::mutex mutex;
    // A set counts a repeated answer once: the test asks for at least one answer to each message,
    // not for exactly one.
    std::set<int> answers;
    const auto subscription =
        subscriptions->Add(Make<Corbel::V6::MessageSubscription<::Skein::V6::SkeinMessage, GameAnswer>>(
                               "number",
                               [&](Corbel::V6::MessageContext<GameAnswer> context) {
                                   const std::lock_guard lock(mutex);
                                   answers.insert(context.Payload.said);
                                   return ReadyTask();
                               }),
                           false);
    // Short heartbeats and timeouts let the client notice a silent connection soon, so the test
    // needn't wait long after each fault.
    const auto client = Make<::Skein::V6::SkeinClientFactory>(
                            HostClients(*_scope, "", _scope->Resolve<UserService::AuthorizedHttpServiceDecorator>()))
                            ->Create({.ServiceUrl = _scope->Resolve<IServerConfig>()->SkeinBaseUrl(),
                                      .Connection = {.ConnectRetryDelay = Seconds(0.001),
                                                     .SendHeartbeatInterval = Seconds(0.8),
                                                     .ReceiveHeartbeatInterval = Seconds(0.8),
                                                     .RequestTimeout = Seconds(2)}},
                                     {"tiles", {}}, subscriptions);
    Await(client->Start({})).Rethrow();
    Random random(GetParam());
    constexpr int count = 200;
    for (int number = 1; number <= count; number++) {
        Forget(client->SendAsync("number", std::to_string(number)));
        _app.Play(std::chrono::milliseconds(1));
        // One chance in twenty over 200 messages gives about ten disturbances in a run.
        if (random.Next(20) == 0) {
            Disturb(random);
        }
    }
    // The result isn't checked, because the comparison below names the numbers that are missing.
    _app.StepUntil([&] {
        const std::lock_guard lock(mutex);
        return answers.size() == count;
    });
    const auto expected = Numbers(1, count);
    EXPECT_THAT(answers, testing::ElementsAreArray(expected));
    Await(client->DisposeAsync()).Rethrow();
}

// The end is left out, so the seeds are 1, 2 and 3. The same seed draws the same disturbances,
// though their timing can differ.
INSTANTIATE_TEST_SUITE_P(Seeds, GameSessionFaultsTests, testing::Range(1, 4));

// Collects what the game and a client log at any level.
struct AllLines : Annalo::Target, Corbel::V6::ICorbelLogTarget {
    void Write(const Annalo::Entry& entry, const Annalo::IFormatter&) override { Add(entry.Message, entry.Exception); }
    void Write(std::string_view) override {}
    void Handle(const Corbel::V6::LogEntry& entry) override { Add(entry.Message, entry.Exception); }
    // Adds the description of the error as well, so the search for keys covers it. The lock is
    // needed because two logs write here, possibly from different threads.
    void Add(std::string_view message, const std::exception_ptr& exception) {
        const std::lock_guard lock(Mutex);
        Text += std::string(message) + (exception ? Describe(exception) : "") + "\n";
    }
    std::mutex Mutex;
    std::string Text;
};

TEST_F(GameSessionTests, NoKeyStandsInTheLog) {
    const auto lines = std::make_shared<AllLines>();
    Annalo::LogManager::Default()->Config()->Configure([&](Annalo::LogConfig::Targets& targets) {
        targets.push_back({Annalo::LogLevel::Trace, Annalo::LogLevel::Fatal, lines});
    });
    auto host = HostClients(*_scope, "", _scope->Resolve<UserService::AuthorizedHttpServiceDecorator>());
    // The client's own log goes into the same text as the game's, so one search covers both.
    host.Log = {.Level = Corbel::V6::LogLevel::Trace, .Targets = {lines}};
    const auto client = Make<::Skein::V6::SkeinClientFactory>(std::move(host))
                            ->Create({.ServiceUrl = _scope->Resolve<IServerConfig>()->SkeinBaseUrl(),
                                      .StartRetryDelay = Seconds(0.001),
                                      .Connection = {.ConnectRetryDelay = Seconds(0.001)}},
                                     {"tiles", {}}, Make<::Skein::V6::SkeinSubscriptions>());
    // Causes every kind of failure before there is a connection, and then faults of the connection.
    for (const auto* path : {"/kavo-skein", "/game-servers/1/auth", "/game-servers"}) {
        // Three statuses and a cut for each of three paths make twelve failures, which the short
        // retry delays get through quickly.
        for (const auto status : {400, 401, 500}) {
            _app.Backend.Server->Fail({.path = path, .status = status});
        }
        _app.Backend.Server->Fail({.path = path, .cut = true});
    }
    // The settings hold the access token and the session id that are searched for below.
    const auto settings = Await(client->Start({})).Value();
    for (const auto& fault : {"Cut", "Error", "Close"}) {
        _app.TellBackend("realtime-faults", '"' + std::string(fault) + '"');
        // Waiting for a message after each fault keeps the faults apart.
        Await(client->SendAsync("number", "1")).Rethrow();
    }
    Await(client->Stop()).Rethrow();
    Await(client->DisposeAsync()).Rethrow();
    const auto session = _scope->Resolve<UserService::IAuthorizationFacade>()->GetSessionTokenAsync();
    for (const auto& key : {settings.AccessToken, settings.SessionId.value(), Await(session).Value()}) {
        const auto found = lines->Text.find(key);
        // A failure shows the surroundings of the key: found at 1000, it prints 400 characters
        // from 700 on; found below 300, it prints from the beginning.
        EXPECT_EQ(found, std::string::npos) << lines->Text.substr(found < 300 ? 0 : found - 300, 400);
    }
    // Shows that the log really was detailed. Without this, an empty log would pass too.
    EXPECT_THAT(lines->Text, testing::HasSubstr("Stomp frame"));
}

}  // namespace App
