/*
 * Measures what a full screen costs, stage by stage: painting it into batches, drawing those
 * batches to a picture, stepping a frame, and finding what lies under a tap. Each benchmark builds
 * a fresh Round before its timed loop, so the building isn't counted. The timed calls then reach
 * the canvas through Screen::Current(), the loop or the raycast, not as an argument.
 */
#include <benchmark/benchmark.h>

#include "Base/SteppedClock.h"
#include "Engine/Drawing/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/RoundPicture.h"

namespace Engine {
namespace {

// Members are built in the order they stand in: the loop takes the clock, and the scene takes the
// loop. The destructor's body runs before the members go, so the scene is disposed while both
// still live.
struct Round {
    Ref<SteppedClock> Clock = Make<SteppedClock>(UtcTime());
    FrameLoop Loop{Clock};
    Ref<Scene> World = Make<Scene>(Loop);
    Handle<SceneObject> Root = SceneObject::Create("Canvas");
    Round() {
        Root->Add<Canvas>();
        RoundPicture::Put(*Root);
    }
    ~Round() { World->Dispose(); }
};

// Triangles of about 300 objects, as for every frame that is shown.
void PaintRound(benchmark::State& state) {
    Round round;
    Painter painter;
    for (auto _ : state) {
        Screen::Current().Paint(painter);
    }
}
BENCHMARK(PaintRound)->Unit(benchmark::kMicrosecond);

void PaintRoundAfterAChangeOfTheHierarchy(benchmark::State& state) {
    Round round;
    Painter painter;
    for (auto _ : state) {
        round.Root->Children().front()->MoveToTop();
        Screen::Current().Paint(painter);
    }
}
BENCHMARK(PaintRoundAfterAChangeOfTheHierarchy)->Unit(benchmark::kMicrosecond);

// With LP_NUM_THREADS=0, on one core.
void DrawRound(benchmark::State& state) {
    Round round;
    Screen::Current().SetSize({720, 1280});
    Painter painter;
    Renderer renderer;
    // Painted once, outside the timed loop, so that only the capture of ready batches is measured.
    Screen::Current().Paint(painter);
    for (auto _ : state) {
        benchmark::DoNotOptimize(renderer.Capture(painter, {0, 0, 0, 1}));
    }
    state.counters["batches"] = static_cast<double>(painter.Batches().size());
}
BENCHMARK(DrawRound)->Unit(benchmark::kMicrosecond);

// Layout and all else of a frame but drawing.
void StepRound(benchmark::State& state) {
    Round round;
    for (auto _ : state) {
        round.Loop.RunFrame(1.0 / 60);
    }
}
BENCHMARK(StepRound)->Unit(benchmark::kMicrosecond);

void TapRound(benchmark::State& state) {
    Round round;
    for (auto _ : state) {
        benchmark::DoNotOptimize(RaycastAll({540, 960}));
    }
}
BENCHMARK(TapRound)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
