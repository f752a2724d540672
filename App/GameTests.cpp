/*
 * Steps the whole app through restarts, failures and quitting, and checks that turns leave nothing
 * behind, are tried again when they fail and stop when the app ends. GameTests starts from a
 * running app and judges it by its log, its live objects and what is on the screen. GameStartTests
 * makes the root scope inside the test instead, so that files can be damaged before a start. Where
 * a test breaks an asset or the data folder and then expects the lobby, it first puts the good one
 * back.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Base/Files.h"
#include "Base/Testing/CapturedErrors.h"
#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Core/Messaging/IMessagingService.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using testing::Each;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

constexpr auto LobbyKey = "Art/screens/kavo-ui-screen-lobby/kavo-ui-screen-lobby";

// The whole program, without a window.
class GameTests : public testing::Test {
protected:
    GameTests() { _app.Game.Step(1); }

    // Returns every line that isn't INFO, so a mere warning also fails a test that expects none.
    // Lines begin with their level, as in ERROR|GameRootController|.
    std::vector<std::string> Problems() const {
        auto lines = _log.Lines();
        std::erase_if(lines, [](const std::string& line) { return line.starts_with("INFO"); });
        return lines;
    }

    TestApp _app;
    // Refers into _app and so has to be declared after it.
    TestGame& _game = _app.Game;
    // Declared after the app, so it misses what is logged while the app is made, but has the
    // second played in the constructor.
    const Annalo::CapturedLog _log;
};

TEST_F(GameTests, RestartsWithoutGrowing) {
    std::size_t objects = 0;
    std::size_t coroutines = 0;
    for (int turn = 0; turn < 10; turn++) {
        _app.Restart();
        // The old lobby has to be gone at once, or a later look could mistake it for the new one.
        EXPECT_FALSE(_app.IsInLobby());
        _game.Step(1);
        EXPECT_TRUE(_app.StepUntil([&] { return _app.Resolve<IMessagingService>()->IsConnected(); }));
        // The first restart sets the measure, after a connection and a further second, so that
        // what is made once for the whole program doesn't count as growth. The nine later turns
        // have to come back down to it.
        if (turn == 0) {
            _game.Step(1);
            objects = Object::LiveCount();
            coroutines = LiveCoroutines();
        }
        // The old connection may still be ending beside the new one.
        EXPECT_TRUE(_app.StepUntil([&] { return Object::LiveCount() <= objects && LiveCoroutines() <= coroutines; }))
            << Object::LiveCount() << " objects for " << objects << ", " << LiveCoroutines() << " coroutines for "
            << coroutines;
    }
    EXPECT_THAT(Problems(), IsEmpty());
}

TEST_F(GameTests, ShippedRoundsGoOnInTheirOrderAfterARestart) {
    const auto rounds = _app.Resolve<Kavo::Bingo::Round::LocalRoundSelector>();
    _app.Restart();
    _game.Step(1);
    // Compares the objects themselves: the selector has to outlive the turn, so that whatever it
    // remembers carries over.
    EXPECT_EQ(_app.Resolve<Kavo::Bingo::Round::LocalRoundSelector>(), rounds);
}

// TestGame fails the test if a restart leaves anything behind.
TEST_F(GameTests, RestartsWhileTheServerIsSilent) {
    _app.Backend.Server->Fail({.calls = 100, .seconds = -1});
    for (int turn = 0; turn < 10; turn++) {
        _app.Restart();
        _game.Step(1);
    }
    EXPECT_THAT(Problems(), IsEmpty());
}

TEST_F(GameTests, RestartsWithoutGrowingWhileTheServerFails) {
    for (const auto& failure : {Backend::Failure{.calls = 10000, .cut = true}, {.calls = 10000, .status = 500}}) {
        _app.Backend.Server->ForgetFailures();
        _app.Backend.Server->Fail(failure);
        std::vector<std::size_t> objects;
        for (int turn = 0; turn < 5; turn++) {
            _app.Restart();
            _game.Step(1);
            // Even without a working server each turn has to reach the lobby.
            EXPECT_TRUE(_app.IsInLobby());
            objects.push_back(Object::LiveCount() + LiveCoroutines());
        }
        // The first turns still get late answers to earlier calls, so only the last two are compared.
        EXPECT_EQ(objects[4], objects[3]) << Json::Write(failure);
    }
}

TEST_F(GameTests, RemindsThePlayerOnceHoweverOftenItRestarts) {
    _app.Restart();
    _game.Step(1);
    const auto& reminders = _game.Data.Device->Notifications;
    // The first start and the restart both ran, yet one reminder is there: a turn must not add a
    // second one.
    ASSERT_THAT(reminders, SizeIs(1));
    EXPECT_GT(reminders[0].Due, _game.Clock->UtcNow());
}

TEST_F(GameTests, QuittingStartsNoFurtherTurn) {
    // Every turn carries out a requested wipe at its start. If the request is still there, no turn has started.
    AppStorage::RequestUserDataWipe();
    _app.Root->Dispose();
    _game.Step(40);
    EXPECT_TRUE(Preferences::Current().Has(AppStorage::PendingUserDataWipeKey));
    EXPECT_FALSE(_app.IsInLobby());
    EXPECT_THAT(Problems(), IsEmpty());
}

TEST_F(GameTests, TurnsThatFailAtTheirStartAreTriedAgainEverMoreSlowly) {
    // This is no folder, so the requested wipe fails and takes the turn down at its start.
    _game.Data.Device->Folder = "/dev/null";
    AppStorage::RequestUserDataWipe();
    _app.Restart();
    _game.Step(10);
    // Five failures in ten seconds follow from the growing waits between turns, so a change to
    // those waits changes this number.
    EXPECT_THAT(Problems(), SizeIs(5));
    EXPECT_THAT(Problems(), Each(StartsWith("ERROR|GameRootController|App restarts after exception --> ")));

    _game.Data.Device->Folder = _game.Data.Path;
    // Long enough for the wait after the last failure to run out. The request has outlived the
    // failed turns and is carried out only now.
    _game.Step(10);
    EXPECT_FALSE(Preferences::Current().Has(AppStorage::PendingUserDataWipeKey));
    EXPECT_TRUE(_app.IsInLobby());
}

TEST_F(GameTests, ALobbyThatFailsCostsTheTurn) {
    // Read before the asset is broken, to put it back later.
    const auto mended = Files::Read("Assets/" + std::string(LobbyKey) + ".json");
    Assets::Add(LobbyKey, "{ broken");
    _app.Restart();
    _game.Step(0.5);
    EXPECT_FALSE(_app.IsInLobby());
    EXPECT_THAT(Problems(), testing::Contains(StartsWith("ERROR|GameRootController|App restarts after exception")));

    Assets::Add(LobbyKey, mended);
    _game.Step(5);
    EXPECT_TRUE(_app.IsInLobby());
}

TEST_F(GameTests, AStartThatKeepsFailingTellsThePlayer) {
    const auto isTold = [&] { return static_cast<bool>(_game.World->Find("StartFailed")); };
    const auto mended = Files::Read("Assets/" + std::string(LobbyKey) + ".json");
    Assets::Add(LobbyKey, "{ broken");
    _app.Restart();
    _game.Step(1.5);
    EXPECT_TRUE(isTold());
    Assets::Add(LobbyKey, mended);
    _game.Step(5);
    EXPECT_TRUE(_app.IsInLobby());
    // The message has to go when a turn succeeds, or it would still stand in the lobby.
    EXPECT_FALSE(isTold());
}

TEST_F(GameTests, KeepsTheScreenOnWhileItHasTheFocus) {
    auto& window = Window::Current();
    // Cleared by hand, so that the value at the end can only come from gaining the focus.
    window.KeepsScreenOn = false;
    window.Focus(false);
    EXPECT_FALSE(window.KeepsScreenOn);
    window.Focus(true);
    EXPECT_TRUE(window.KeepsScreenOn);
}

class GameStartTests : public testing::Test {
protected:
    TestGame _game;
    const TestBackend _backend;
};

TEST_F(GameStartTests, EachInstallationHasASecretKeyOfItsOwn) {
    const auto file = _game.Data.Path / "secure-storage.key";
    Make<RootLifetimeScope>(_backend.Server->Url())->Dispose();
    // The first start has made the key, and the second one must keep it.
    const auto key = Files::Read(file);
    Make<RootLifetimeScope>(_backend.Server->Url())->Dispose();
    EXPECT_EQ(Files::Read(file), key);
    const auto others = std::filesystem::perms::group_all | std::filesystem::perms::others_all;
    EXPECT_EQ(std::filesystem::status(file).permissions() & others, std::filesystem::perms::none);

    const CapturedErrors errors;
    // An empty key file and one that is too short both count as damaged. Each time the old key has
    // to come back, not a new one.
    for (const std::string damaged : {"", "short"}) {
        Files::Write(file, damaged);
        Make<RootLifetimeScope>(_backend.Server->Url())->Dispose();
        EXPECT_EQ(Files::Read(file), key);
    }
    // One file set aside and one logged error for each of the two damaged files.
    EXPECT_THAT(Files::List(_game.Data.Path, "secure-storage.key.corrupt-*"), SizeIs(2));
    EXPECT_THAT(errors.Lines(), testing::Contains(testing::HasSubstr("was moved to")).Times(2));
}

TEST_F(GameStartTests, AGameThatCannotReadItsDataEnds) {
    const Annalo::CapturedLog log;
    // A file where a folder is needed makes the start fail with an IoError.
    Files::Write(_game.Data.Path / "Data", "a file in place of the folder");
    AppStorage::RequestUserDataWipe();
    auto root = Make<RootLifetimeScope>(_backend.Server->Url());
    // Unlike a failed turn, this isn't tried again: the window quits and keeps the error as the
    // reason.
    EXPECT_TRUE(Window::Current().IsQuitting());
    EXPECT_TRUE(As<IoError>(Window::Current().Failure()));
    root->Dispose();
}

}  // namespace App
