/*
 * Drives the whole game against a test backend that is told to fail, fall silent or refuse a
 * session, and against stored files that were damaged between two runs. The first fixture keeps
 * one running app and compares the coins set in the game with the state file that the backend
 * keeps for the player. The second builds and ends the root scope for each run, so that files can
 * be altered while no game runs. Each test notes who the player is before the trouble and expects
 * the same one after it.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Base/Files.h"
#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using Backend::Failure;

// A server that fails and a disk that forgets cost no player his progress.
class BadDayTests : public testing::Test {
protected:
    void SetCoins(int amount) {
        EXPECT_TRUE(RunCommand(*_app.Commands, "setCredits", Text::Format(R"({"Sku":"Coins","Amount":{0}})", amount)));
    }
    std::string Player() const { return _app.Resolve<IUserDataProvider>()->UserId(); }
    // Reads the backend's own file instead of asking the game. A missing file or a state without a
    // coin balance gives an empty text, which equals no number, so whoever waits goes on waiting.
    std::string CoinsOnServer() const {
        const auto file = _app.Backend.Folder.Path / "kavo-user-state" / (Player() + ".json");
        const auto state = Files::Exists(file) ? Json::Parse(Files::Read(file)) : JsonValue();
        // With an error code given, `find_pointer` returns null for a path that does not exist yet
        // instead of throwing.
        const auto* coins =
            state.is_null() ? nullptr : state.at("partitions").find_pointer("/wallet/state/coins_balance", _error);
        return coins ? Json::Write(*coins) : "";
    }
    // Waits up to two minutes until the server has that many coins.
    bool ArriveOnServer(int coins) {
        for (int i = 0; i < 2 * 60 && CoinsOnServer() != std::to_string(coins); i++) {
            _game.StepFrame(1);
        }
        // The loop also ends when its time is up, so the last word needs one more look.
        return CoinsOnServer() == std::to_string(coins);
    }

    mutable boost::system::error_code _error;
    TestApp _app;
    // Bound to a member of `_app`, so it has to be declared after it.
    TestGame& _game = _app.Game;
};

TEST_F(BadDayTests, OneCallThatFailsCostsNoProgress) {
    const Annalo::CapturedLog log;
    _game.Step(2);
    const auto player = Player();
    // `begin` counts up before it sets the coins, so each start waits for an amount that no
    // earlier start can have left on the server: 1001 for the first failure, 1009 for the ninth.
    int coins = 1000;
    const std::string calls[] = {"/installation-id-user-registration-service",
                                 "/consents",
                                 "/login-service/v2/login",
                                 "/login-service/v2/refresh",
                                 "/login-service/me",
                                 "/kavo-user-state"};
    // The stored session has to go before the restart, or the new start would still find it. The
    // coins are set half a second into the start, while the failures are in force.
    const auto begin = [&](bool hasSession) {
        if (!hasSession) {
            Preferences::Current().Delete("UserService.AuthorizationContext");
        }
        _app.Restart();
        _game.Step(0.5);
        SetCoins(++coins);
    };
    for (const auto& failure : std::vector<Failure>{{.status = 500},
                                                    {.status = 503, .code = "busy"},
                                                    {.status = 404},
                                                    {.status = 429, .code = "10999"},
                                                    {.page = "<html>Welcome to our hotel!</html>"},
                                                    {.page = R"({"features":{}})"},
                                                    {.status = 403, .page = "<html>"},
                                                    {.status = 400, .code = "new"},
                                                    {.cut = true}}) {
        // All six paths get a copy of the same failure, so a single start meets it wherever it
        // calls.
        for (const auto& path : calls) {
            auto failing = failure;
            failing.path = path;
            _app.Backend.Server->Fail(failing);
        }
        // With a session, the login renews it. Without one, it registers the installation again.
        const bool hasSession = coins % 2 == 0;
        begin(hasSession);
        EXPECT_TRUE(ArriveOnServer(coins)) << Json::Write(failure) << hasSession;
        EXPECT_EQ(Player(), player);
        // Failures that were not used up would otherwise reach into the next start.
        _app.Backend.Server->ForgetFailures();
    }
    for (const auto& path : calls) {
        _app.Backend.Server->Fail({.path = path, .seconds = -1});
        // Here one path at a time is silent. The renewal is tried with a session, the others
        // without one.
        begin(path == "/login-service/v2/refresh");
        EXPECT_TRUE(ArriveOnServer(coins)) << path << " is silent";
        _app.Backend.Server->ForgetFailures();
    }
}

TEST_F(BadDayTests, ASessionThatCannotBeRenewedIsReplacedInPlay) {
    const Annalo::CapturedLog log;
    _game.Step(2);
    const auto player = Player();
    _app.Backend.Server->Fail({.path = "/kavo-user-state", .status = 401});
    // The first refusal makes the session useless and this one forbids its renewal. There is no
    // restart in this test, so the running game has to get a new session by itself and still be
    // the same player.
    _app.Backend.Server->Fail({.path = "/login-service/v2/refresh", .status = 401, .code = "10104"});
    SetCoins(4711);
    EXPECT_TRUE(ArriveOnServer(4711));
    EXPECT_EQ(Player(), player);
}

// Whichever file is damaged: after the next good start the installation is the same player, with the progress that the
// server has.
class DamagedFilesTests : public testing::Test {
protected:
    DamagedFilesTests() {
        SkipWelcomeRound();
        AcceptTerms();
    }

    // Runs the game for a while as a new process would, then calls `action`.
    template <class TAction>
    void Play(double seconds, const TAction& action) {
        const auto coroutines = LiveCoroutines();
        Preferences::Current().Open(_game.Data.Path / "preferences.json");
        const auto root = Make<RootLifetimeScope>(_backend.Server->Url(), _commands);
        Step(seconds);
        action();
        TestApp::End(_game, _backend, *root, coroutines);
    }
    void Step(double seconds) {
        for (double time = 0; time < seconds; time += 0.2) {
            _game.StepFrame(0.2);
        }
    }
    // The names are left out by their beginnings, so copies such as `preferences.json.copy` stay
    // out too; they have cases of their own. The walk is over before the caller overwrites the
    // first file.
    std::vector<Files::Path> FilesWithoutState() const {
        std::vector<Files::Path> files;
        for (const auto& file : std::filesystem::recursive_directory_iterator(_game.Data.Path)) {
            const auto name = file.path().filename().string();
            if (file.is_regular_file() && !name.starts_with("state.db") && !name.starts_with("preferences.") &&
                !name.starts_with("secure-storage.")) {
                files.push_back(file.path());
            }
        }
        return files;
    }
    // Returns the player's id and coins, as "7 has 50000".
    std::string Player() const {
        const auto scope = _commands->Current();
        return scope->Resolve<IUserDataProvider>()->UserId() + " has " +
               std::to_string(
                   scope->Resolve<Kavo::Features::SkuSystem::IBalanceService>()->GetBalance(Kavo::SkuId::Coins));
    }

    TestGame _game;
    const TestBackend _backend;
    const Ref<Kavo::Cheats::CommandScopeHolder> _commands = Make<Kavo::Cheats::CommandScopeHolder>();
};

TEST_F(DamagedFilesTests, CostThePlayerNothing) {
    std::string before;
    Play(2, [&] {
        EXPECT_TRUE(RunCommand(*_commands, "setCredits", R"({"Sku":"Coins","Amount":50000})"));
        // A pause saves at once.
        Window::Current().Pause();
        Step(1);
        Window::Current().Resume();
        before = Player();
    });
    // Without this start value the comparisons below would prove nothing, so the test stops here.
    ASSERT_THAT(before, testing::EndsWith(" has 50000"));

    const Annalo::CapturedLog log;
    const Failure silent{.calls = 1000, .seconds = -1};
    const Failure slow{.calls = 1000, .seconds = 2};
    const auto loseOne = [](std::string text) { return text.erase(text.size() / 2, 1); };
    const auto loseEnd = [](const std::string& text) { return text.substr(0, text.size() / 3); };
    // Flips one bit of the middle byte and keeps the length: a "1" (0x31) becomes a "5" (0x35).
    const auto flipBit = [](std::string text) {
        text[text.size() / 2] ^= 4;
        return text;
    };
    // 50000 becomes 10000, and SQLite notices nothing.
    const auto changeAmount = [](std::string text) {
        const std::string amount = "coins_balance5";
        // Only the last character of the match changes, so the file keeps its length. A changed
        // place no longer matches, which ends the loop.
        for (auto found = text.find(amount); found != std::string::npos; found = text.find(amount)) {
            text[found + amount.size() - 1] = '1';
        }
        return text;
    };
    const struct {
        const char* File;
        std::function<std::string(std::string)> Damage;
        Failure Server;
    } cases[] = {
        {"Data/state.db", changeAmount, silent},
        {"Data/state.db", changeAmount, {.calls = 0}},
        {"Data/state.db", loseEnd, silent},
        {"Data/state.db", loseEnd, slow},
        {"Data/state.db", flipBit, {.calls = 0}},
        {"preferences.json", loseOne, silent},
        {"preferences.json", flipBit, {.calls = 0}},
        {"preferences.json.copy", loseOne, {.calls = 0}},
        {"secure-storage.key", flipBit, {.calls = 0}},
        {"secure-storage.key", loseEnd, slow},
        {"secure-storage.key.copy", flipBit, silent},
        {"", loseEnd, {.calls = 0}},  // all other files at once
    };
    for (const auto& [file, damage, server] : cases) {
        const testing::ScopedTrace trace(__FILE__, __LINE__, file + Json::Write(server));
        // The file name decides: one named file is damaged alone, an empty name takes the whole
        // list.
        for (const auto& path : *file ? std::vector{_game.Data.Path / file} : FilesWithoutState()) {
            Files::Write(path, damage(Files::Read(path)), Files::Private);
        }
        _backend.Server->Fail(server);
        // Nothing is checked in the damaged start itself, which gets more time if the server is
        // silent. The next start, with the failures forgotten, has to show the player and the
        // coins from before.
        Play(server.seconds < 0 ? 11 : 4, [] {});
        _backend.Server->ForgetFailures();
        std::string after;
        Play(3, [&] { after = Player(); });
        EXPECT_EQ(after, before);
        (void)TestGame::TakeErrors();
    }
}

// The server has no copy of what belongs to this device alone.
TEST_F(DamagedFilesTests, NoValueThatCannotBeReadShutsThePlayerOut) {
    std::string before;
    Play(3, [&] {
        EXPECT_TRUE(RunCommand(*_commands, "setCredits", R"({"Sku":"Coins","Amount":50000})"));
        Window::Current().Pause();
        Step(1);
        Window::Current().Resume();
        before = Player();
    });
    const Annalo::CapturedLog log;
    ChangeStoredState([](auto& storage) {
        // A lone brace is no complete JSON, so each local value is there but cannot be parsed.
        for (const auto& key : storage.GetKeysByPrefix("local/")) {
            storage.SetJson(key, "{");
        }
    });
    // No game runs before the terms are accepted, and this run has to reach the lobby.
    AcceptTerms();
    Play(3, [&] {
        EXPECT_TRUE(_game.World->Find(TestApp::Lobby));
        EXPECT_EQ(Player(), before);
    });
    // Now a single value is broken among those that the last run left.
    ChangeStoredState([](auto& storage) { storage.SetJson("local/AccountMove/userReferenceId", "{"); });
    Play(4, [&] { EXPECT_EQ(Player(), before); });
    (void)TestGame::TakeErrors();
}

}  // namespace App
