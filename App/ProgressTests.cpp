/*
 * Follows the player's progress between the device's database and the copy on the server, through
 * pauses, restarts, a wipe and a silent server. Tests start the game themselves, change balances
 * through cheat commands, and compare StoredCoins() with CoinsOnServer(). The first ends the game
 * to read its database, while the second needs a running game to know the player.
 */
#include <gmock/gmock.h>

#include "App/RootLifetimeScope.h"
#include "App/Testing/RunCommand.h"
#include "App/Testing/Terms.h"
#include "App/Testing/TestBackend.h"
#include "Base/Files.h"
#include "Engine/Host/Window.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace App {

// The whole game, from its first start on, and what the player owns: on the device and on the server.
class ProgressTests : public testing::Test {
protected:
    // Doesn't start the game, so that a test can set up the server's failures before the first
    // launch.
    ProgressTests() { SkipWelcomeRound(); }
    ~ProgressTests() override { End(); }

    void Start() { _root = Make<RootLifetimeScope>(_backend.Server->Url(), _commands); }
    void End() {
        if (const auto root = std::exchange(_root, nullptr)) {
            root->Dispose();
            // Gives work that was still under way at the disposal a moment to wind down.
            _game.Step(0.1);
        }
    }
    void Run(const std::string& name, const std::string& parameters = "") {
        EXPECT_TRUE(RunCommand(*_commands, name, parameters)) << name;
    }
    void SetCoins(int amount) { Run("setCredits", Text::Format(R"({"Sku":"Coins","Amount":{0}})", amount)); }
    void AcceptTerms() {
        _game.Step(0.5);
        _game.Tap("_acceptButton");
    }
    bool IsInLobby() const { return static_cast<bool>(_game.World->Find("kavo-ui-screen-lobby")); }
    // Ends the game and returns the coins that its store has.
    std::string StoredCoins() {
        // The game has to let go of the database before it is opened here a second time.
        End();
        const auto database = Make<SqliteDatabase>(AppStorage::StateDatabasePath());
        database->Open();
        auto entries = database->ReadAll();
        database->Close();
        return entries[CoinsKey];
    }
    std::string CoinsOnServer() const { return OnServer(CoinsKey); }
    // Returns the value that the server's copy of the progress has; empty without one.
    std::string OnServer(std::string_view key) const {
        const auto player = _commands->Current()->Resolve<IUserDataProvider>()->UserId();
        const auto file = _backend.Folder.Path / "kavo-user-state" / (player + ".json");
        if (!Files::Exists(file)) {
            return "";
        }
        const auto state = Json::Parse(Files::Read(file));
        // The part before the slash names the partition, the rest the entry in it:
        // "wallet/coins_balance" is "coins_balance" in "wallet". A missing partition gives an
        // empty string, but a missing entry in an existing one throws. The value comes back as
        // JSON, so the number 4711 reads as "4711".
        const auto slash = key.find('/');
        const auto* partition = state.at("partitions").as_object().if_contains(key.substr(0, slash));
        return partition ? Json::Write(partition->at("state").at(key.substr(slash + 1))) : "";
    }

    static constexpr auto CoinsKey = "wallet/coins_balance";

    TestGame _game;
    const TestBackend _backend;
    const Ref<Kavo::Cheats::CommandScopeHolder> _commands = Make<Kavo::Cheats::CommandScopeHolder>();
    Ref<RootLifetimeScope> _root;
};

TEST_F(ProgressTests, ComesBackWhenTheDeviceHasLostIt) {
    Start();
    AcceptTerms();
    _game.Step(2);
    using namespace Kavo::Features::SkuSystem;
    const auto scope = _commands->Current();
    std::string source;
    // Reads the source during the change, because the movement's context is current only around
    // it.
    const auto changed = scope->Resolve<IBalanceService>()->BalanceChanged().Subscribe([&](SkuId, int, int) {
        source = scope->Resolve<IBalanceContext>()->TryGetCurrent().value_or(BalanceMovementScope()).Source;
    });
    SetCoins(4711);
    EXPECT_EQ(source, "Cheats");
    // The system may end the app from here on.
    Window::Current().Pause();
    _game.Step(1);
    EXPECT_EQ(CoinsOnServer(), "4711");
    Window::Current().Resume();
    // With the device's data wiped at the restart, the coins can only come back from the server.
    AppStorage::RequestUserDataWipe();
    Run("restart");
    _game.Step(2.5);
    EXPECT_TRUE(IsInLobby());
    EXPECT_EQ(StoredCoins(), "4711");
}

TEST_F(ProgressTests, ASilentServerDoesNotHoldUpANewPlayer) {
    // Without a path, the failure isn't limited to one service, so the login is silent as well.
    _backend.Server->Fail({.calls = 10000, .seconds = -1});
    Start();
    AcceptTerms();
    _game.Step(1);
    EXPECT_TRUE(IsInLobby());
    SetCoins(4711);
    Run("restart");
    _game.Step(1);
    EXPECT_TRUE(IsInLobby());

    // What the server missed arrives with the next login.
    End();
    _backend.Server->ForgetFailures();
    Start();
    _game.Step(8);
    EXPECT_EQ(CoinsOnServer(), "4711");
    EXPECT_EQ(StoredCoins(), "4711");
}

TEST_F(ProgressTests, WhatIsTooLargeForTheServerStaysOnTheDevice) {
    Start();
    AcceptTerms();
    _game.Step(2);
    // That is 2,097,152 characters.
    const std::string notes(2 << 20, 'x');
    _commands->Current()->Resolve<IKeyValueStorage>()->Set("notes/text", notes);
    // After the restart, the game tries once more.
    for (const auto* coins : {"4711", "4712"}) {
        // The second round uses another amount, so a copy left on the server by the first round
        // can't pass for a new one. The oversized notes must not keep the coins from being sent.
        SetCoins(std::stoi(coins));
        Window::Current().Pause();
        _game.Step(1);
        EXPECT_EQ(CoinsOnServer(), coins);
        EXPECT_EQ(OnServer("notes/text"), "");
        Window::Current().Resume();
        Run("restart");
        _game.Step(3);
        EXPECT_EQ(_commands->Current()->Resolve<IKeyValueStorage>()->TryGet<std::string>("notes/text"), notes);
    }
}

}  // namespace App
