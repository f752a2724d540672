#include <benchmark/benchmark.h>

#include "App/Cards/CardsTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Scene/Scene.h"

namespace App {
namespace {

// Four cards and the calls of their balls; drawing comes on top.
void FrameOfFourCards(benchmark::State& state) {
    FrameLoop loop;
    auto world = Make<Scene>(loop);
    auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Cards"), nullptr);
    loop.RunFrame(1.0 / 60);
    scene->FindInChildren<CardsTable>()->DealFour().Raise();
    for (int frame = 0; frame < 120; frame++) {
        loop.RunFrame(1.0 / 60);
    }
    for (auto _ : state) {
        loop.RunFrame(1.0 / 60);
    }
    world->Dispose();
}
BENCHMARK(FrameOfFourCards)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace App
