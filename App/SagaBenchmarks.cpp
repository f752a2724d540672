/*
 * Measures how long the game takes to reach its lobby and to draw a frame of it, for a player with
 * a built-up island. A fixture prepares the stored state in a temporary folder, starts a server
 * and the game on it, and clears everything away at the end. The benchmarks push it frame by frame
 * until it is idle; one times that whole way, the other only the drawn frames after it.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "App/RootLifetimeScope.h"
#include "App/Testing/Terms.h"
#include "Backend/Server.h"
#include "Base/SteppedClock.h"
#include "Engine/Drawing/Renderer.h"
#include "Engine/Localization/Localization.h"
#include "Engine/Preferences.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"

namespace App {
namespace {

using Kavo::Features::Saga::SagaProgressionDto;

// The lobby of somebody whose fullest island is finished.
class FinishedIsland {
public:
    FinishedIsland() {
        // Forgets the preferences of an earlier game in this process.
        Preferences::Current() = {};
        std::filesystem::remove_all(_folder);
        setenv("KAVO_DATA", (_folder / "game").c_str(), 1);
        Localization::Start("en");
        _backend->HandOut({"room", "saga"});
        SkipWelcomeRound();
        AcceptTerms();
        // The state has to be stored before the root scope is made below, so that the game finds
        // it when it starts.
        ChangeStoredState([](auto& storage) {
            storage.Set(
                "saga/state",
                SagaProgressionDto{
                    .CurrentSceneId = "SagaScene_002_CommunityResort",
                    .SceneProgressions = {{.Id = "SagaScene_002_CommunityResort",
                                           .PurchasedItems = {"Step_1_Pier", "Step_1_TreeHouse", "Step_1_Pool",
                                                              "Step_2_Ladder", "Step_2_Parasol", "Step_2_Bungalow"}}}});
        });
        _root = Make<RootLifetimeScope>(_backend->Url(), _commands);
    }
    ~FinishedIsland() {
        // The order matters: the game ends first, the loop then runs its last frames while the
        // scene still stands, and only after that do the scene, the assets and the folder go.
        _root->Dispose();
        _loop.Step(0.1);
        _world->Dispose();
        Assets::Close();
        std::filesystem::remove_all(_folder);
    }

    void RunFrame() { _loop.RunFrame(1.0 / 60); }
    bool IsIdle() const {
        // There is no current scope until the game has set one up. That counts as not idle, so
        // callers simply keep running frames.
        return _commands->Current() && _commands->Current()->Resolve<Kavo::Core::IAppIdleState>()->IsIdle();
    }

private:
    // Members are initialized in this order, and the later ones need the earlier: the server takes
    // the folder as well as the loop's clock and delays.
    const std::filesystem::path _folder = std::filesystem::temp_directory_path() / "kavo-saga-benchmark";
    FrameLoop _loop{Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)))};
    const Ref<Scene> _world = Make<Scene>(_loop);
    const Ref<Backend::Server> _backend = Make<Backend::Server>(_folder / "backend", _loop.Clock(), _loop.Delays());
    const Ref<Kavo::Cheats::CommandScopeHolder> _commands = Make<Kavo::Cheats::CommandScopeHolder>();
    Ref<RootLifetimeScope> _root;
};

// From the start of the program to a lobby that takes taps, as players wait for it: under 1 s beside the animations.
void ReachLobby(benchmark::State& state) {
    for (auto _ : state) {
        // Made inside the measured loop, so that preparing, starting and disposing of the game
        // count too.
        FinishedIsland island;
        while (!island.IsIdle()) {
            island.RunFrame();
        }
    }
}
// Processor time is that of the whole process, not just of the main thread.
BENCHMARK(ReachLobby)->Iterations(5)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// Draws the finished island in a window of 720 x 1280 pixels, on one processor: under 12 ms a frame.
void DrawIsland(benchmark::State& state) {
    // Makes Mesa's software renderer draw on the calling thread. It is set before the first
    // renderer exists, because the driver reads it when it starts.
    setenv("LP_NUM_THREADS", "0", 1);
    const Renderer withoutDisplay;
    auto* window = SDL_CreateWindow("", 0, 0, 720, 1280, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    {
        // The inner block destroys the game, the painter and the renderer, in that order, before
        // the window they draw in.
        Renderer renderer(window);
        Painter painter;
        FinishedIsland island;
        Screen::Current().SetSize(renderer.Size());
        const auto run = [&] {
            island.RunFrame();
            Screen::Current().Paint(painter);
            renderer.Show(painter);
        };
        // These frames are drawn but not timed, as the clock starts with the loop over `state`.
        while (!island.IsIdle()) {
            run();
        }
        for (auto _ : state) {
            run();
        }
    }
    SDL_DestroyWindow(window);
}
// 600 frames of 1/60 s are ten seconds of the game.
BENCHMARK(DrawIsland)->Iterations(10 * 60)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
}  // namespace App
