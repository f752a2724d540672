#pragma once

#include <thread>

#include <gtest/gtest.h>

#include "App/RootLifetimeScope.h"
#include "App/Testing/RunCommand.h"
#include "App/Testing/Terms.h"
#include "App/Testing/TestBackend.h"
#include "Base/Http.h"
#include "Base/Testing/Settle.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"

namespace App {

// New players begin with the terms and the welcome round, the others in the lobby. Unasked players have to accept the
// terms first.
enum class TestPlayer : std::uint8_t { Regular, Unasked, New };

// The whole program, without a window, and the server that it plays against. At the end TestGame fails the test if the
// program leaves anything behind.
struct TestApp {
    // Features that open something in the lobby are only there if `features` names them.
    explicit TestApp(TestPlayer player = TestPlayer::Regular, std::string playGamesPlayer = "",
                     std::vector<std::string> features = {}, DeveloperTools tools = DeveloperTools::None)
        : Backend(std::move(features)) {
        if (player != TestPlayer::New) {
            SkipWelcomeRound();
        }
        if (player == TestPlayer::Regular) {
            AcceptTerms();
        }
        Root = Make<RootLifetimeScope>(Backend.Server->Url(), Commands, std::move(playGamesPlayer), tools);
    }
    ~TestApp() { End(Game, Backend, *Root, _coroutines); }

    // Disposes the program and waits for what ends a little later on a thread of its own, such as the connection for
    // messages, which still says goodbye.
    template <class TProgram>
    static void End(TestGame& game, const TestBackend& backend, TProgram& program, std::size_t coroutinesBefore) {
        program.Dispose();
        const auto disposed = std::chrono::steady_clock::now();
        const auto latest = disposed + std::chrono::minutes(1);
        do {
            game.StepFrame();
            // If the test has made the server silent, the server's own coroutines would wait for ever. By now the game
            // no longer waits for the answers.
            if (std::chrono::steady_clock::now() > disposed + std::chrono::seconds(6)) {
                backend.Server->BreakSilence();
            }
        } while (!Workers::IsQuiet() ||
                 (LiveCoroutines() > coroutinesBefore && std::chrono::steady_clock::now() < latest));
    }

    // Returns the active objects of that type in the whole scene.
    template <class T>
    std::vector<Handle<T>> All() const {
        std::vector<Handle<T>> found;
        for (const auto& root : Game.World->Roots()) {
            std::ranges::copy(root->AllInChildren<T>(), std::back_inserter(found));
        }
        return found;
    }
    static constexpr auto Lobby = "kavo-ui-screen-lobby";
    bool IsInLobby() const { return static_cast<bool>(Game.World->Find(Lobby)); }
    // Taps an object of the lobby by its path.
    void Tap(const std::string& path) { Game.Tap(Lobby + ("/" + path)); }
    // Waits until the old lobby has gone, and taps a tab as soon as the new one shows it.
    void TapTabOfNextLobby(const std::string& tab) {
        const auto path = Lobby + ("/_bottomPanelView/" + tab);
        // The tabs slide in from below.
        const auto isInSight = [&] {
            const auto object = Game.World->Find(path);
            return object && object->IsActiveInHierarchy() && Engine::Screen::Current().PointOf(*object).Y > 0;
        };
        for (const bool isWanted : {false, true}) {
            for (int frame = 0; frame < 1200 && isInSight() != isWanted; frame++) {
                Game.StepFrame();
            }
        }
        Game.Tap(path);
    }
    // Returns the coins that the lobby's counter shows.
    int Coins() const {
        auto text = Game.World->Find(Lobby + std::string("/_coinsBalance"))->AllInChildren<Label>(true).at(0)->Text;
        std::erase_if(text, [](char letter) { return !std::isdigit(static_cast<unsigned char>(letter)); });
        return std::stoi(text);
    }
    // Opens the popup before a round. After a round without results it opens by itself.
    void OpenRoundPopup() {
        if (!Game.World->Find(RoundPopup)) {
            Tap("_playButtonWidgetView");
            Game.Step(2);
        }
    }
    void StartRound() {
        OpenRoundPopup();
        Game.Tap(std::string(RoundPopup) + "/_playButton");
    }
    static constexpr auto RoundPopup = "kavo-ui-popup-buy-card Variant";
    // Runs frames until the condition holds, for things that go by real time, as messages do. Gives up after two
    // minutes, but not before a minute of the game's time is over: a busy machine may run only few frames in two
    // minutes.
    template <class TCondition>
    bool StepUntil(TCondition condition) {
        const auto latest = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        for (int frames = 0; !condition(); frames++) {
            if (std::chrono::steady_clock::now() > latest && frames > 60 * 60) {
                return false;
            }
            Game.StepFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    void Play(std::chrono::milliseconds time) {
        const auto end = std::chrono::steady_clock::now() + time;
        StepUntil([end] { return std::chrono::steady_clock::now() > end; });
    }
    // Sends the back end one of the commands that developers use while the game runs.
    void TellBackend(const std::string& path, const std::string& body = "") const {
        const auto& loop = FrameLoop::Current();
        const auto transport = Make<HttpTransport>(loop.Clock(), loop.Delays());
        const auto reply = transport->Send({.Method = "POST",
                                            .Url = Backend.Server->Url() + "development/" + path,
                                            .Body = HttpBody{.Content = body, .ContentType = "application/json"}});
        EXPECT_EQ(Settle(reply).Value()->Status(), 200);
    }
    // Returns a service of the app's current turn.
    template <class T>
    Ref<T> Resolve() const {
        return Commands->Current()->Resolve<T>();
    }
    // Ends the app scope inside the call, as features do that replace the player's data.
    void Restart() const { EXPECT_TRUE(TryRestart()); }
    // Returns false between two turns of the app.
    bool TryRestart() const { return RunCommand(*Commands, "restart"); }

    TestGame Game;
    const TestBackend Backend;
    const Ref<Kavo::Cheats::CommandScopeHolder> Commands = Make<Kavo::Cheats::CommandScopeHolder>();
    Ref<RootLifetimeScope> Root;

private:
    const std::size_t _coroutines = LiveCoroutines();
};

}  // namespace App
