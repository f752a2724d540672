#include <SDL.h>
#include <benchmark/benchmark.h>

#include <ctime>
#include <numeric>

#include "App/Testing/StartedGame.h"
#include "Engine/Drawing/Renderer.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Capture.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCellView.h"
#include "TestAutomation/SDK/ElementTree.h"

namespace App {
namespace {

using Kavo::Bingo::BingoCards::CardCellView;

// The whole game in a round of the server, with four cards and all power-ups, whose player misses no number.
class PlayedRound : public StartedGame {
public:
    explicit PlayedRound(DeveloperTools tools = DeveloperTools::None) : StartedGame({"room"}, tools) {
        RunCommand(*_commands, "setRoom", R"({"room": 8})");
        _loop.Step(1);
        _world->Find("kavo-ui-screen-lobby/_playButtonWidgetView")->FindInChildren<Button>()->Clicked.Raise();
        _loop.Step(2);
        _world->Find("kavo-ui-popup-buy-card Variant/_playButton")->Get<Button>()->Clicked.Raise();
        _loop.Step(12);
        // The super-charger takes pictures of its bars. The very first picture starts the drawing, which in a window
        // has happened long before, so it is taken here and not measured.
        (void)Capture::Current().Take(_world->Find("_powerUpChargerPlaceholder")->OwnTransform(), 16, 16);
        for (const auto& root : _world->Roots()) {
            std::ranges::move(root->AllInChildren<CardCellView>(), std::back_inserter(_cells));
            if (auto number = root->Find("Window/_ball/Number")) {
                _ball = number->Get<Label>();
            }
        }
    }

    void RunFrame() {
        _loop.RunFrame(1.0 / 60);
        if (!_ball || std::exchange(_number, _ball->Text) == _ball->Text) {
            return;
        }
        for (const auto& cell : _cells) {
            if (cell && cell->IsTappable() && cell->NumberText()->Text == _number) {
                cell->Clicked().Raise();
            }
        }
    }

private:
    std::vector<Handle<CardCellView>> _cells;
    Handle<Label> _ball;
    std::string _number;
};

// Measures the processor time of all threads. In the busiest second, clusters shoot and explosions set each other off.
template <class TFunction>
void MeasureFrames(benchmark::State& state, TFunction runFrame) {
    std::vector<double> frames;
    for (auto _ : state) {
        const auto start = std::clock();
        runFrame();
        frames.push_back((std::clock() - start) * 1000.0 / CLOCKS_PER_SEC);
    }
    double busiest = 0;
    for (std::size_t first = 0; first + 60 <= frames.size(); first += 10) {
        busiest = std::max(busiest, std::accumulate(&frames[first], &frames[first] + 60, 0.0) / 60);
    }
    state.counters["ms_in_busiest_second"] = busiest;
    state.counters["longest_ms"] = std::ranges::max(frames);
}

// A frame takes under 1 ms, even in the busiest second.
void PlayFourCards(benchmark::State& state) {
    PlayedRound round;
    MeasureFrames(state, [&] { round.RunFrame(); });
}
BENCHMARK(PlayFourCards)->Iterations(80 * 60)->Unit(benchmark::kMillisecond);

// The developers' panel, which nobody opens, costs nothing.
void PlayFourCardsWithHiddenPanel(benchmark::State& state) {
    PlayedRound round(DeveloperTools::PanelAndBuild);
    MeasureFrames(state, [&] { round.RunFrame(); });
}
BENCHMARK(PlayFourCardsWithHiddenPanel)->Iterations(80 * 60)->Unit(benchmark::kMillisecond);

// Opening the panel for the first time in a game takes under 50 ms.
void OpenPanel(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto round = std::make_unique<PlayedRound>(DeveloperTools::Panel);
        Screen::Current().Pointers().PressKey("C");
        state.ResumeTiming();
        round->RunFrame();
        state.PauseTiming();
        round.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenPanel)->Iterations(3)->Unit(benchmark::kMillisecond);

// Plays the same round and draws it in a window of 720 x 1280 pixels, on one processor: under 12 ms a frame.
void DrawFourCards(benchmark::State& state) {
    setenv("LP_NUM_THREADS", "0", 1);
    const Renderer withoutDisplay;
    auto* window = SDL_CreateWindow("", 0, 0, 720, 1280, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    {
        Renderer renderer(window);
        Painter painter;
        PlayedRound round;
        Screen::Current().SetSize(renderer.Size());
        MeasureFrames(state, [&] {
            round.RunFrame();
            Screen::Current().Paint(painter);
            renderer.Show(painter);
        });
    }
    SDL_DestroyWindow(window);
}
BENCHMARK(DrawFourCards)->Iterations(80 * 60)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

// What a client that plays from outside costs the frame in which it asks: under 5 ms.
void AskForCells(benchmark::State& state) {
    PlayedRound round;
    const std::string cells = "//SceneObject[@Id='CardCellView.prefab'][.//Text[@Text='7']]";
    for (auto _ : state) {
        TestAutomation::ElementTree tree(cells);
        for (const auto& element : tree.Select(cells)) {
            benchmark::DoNotOptimize(tree.ToJson(element));
        }
    }
}
BENCHMARK(AskForCells)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace App
