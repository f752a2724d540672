/*
 * Measures how long it takes to copy a loaded template into a scene. The card is loaded once
 * before the loop, so reading it isn't measured; a copy has 76 objects, the root and 25 cells of
 * three.
 */
#include <benchmark/benchmark.h>

#include "Engine/Assets/Template.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Canvas.h"

namespace Engine {

// A bingo card: 25 cells with a face, a number and a mark each.
static void InstantiateACard(benchmark::State& state) {
    FrameLoop loop;
    auto scene = Make<Scene>(loop);
    Assets::Add("Card", R"({ "GridLayout": { "columns": 5 }, "children": { "Cell": { "repeat": 25,
        "Shape": { "fill": ["#FFFFFF", "#EEEEEE"], "radius": 20 }, "Button": {}, "children": {
            "Number": { "Label": { "text": "42", "size": 60 } },
            "Mark": { "active": false, "Image": { "sprite": "⭐" }, "rect": { "inset": 10 } } } } } })");
    auto canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    auto card = Assets::Load<Template<>>("Card");
    for (auto _ : state) {
        auto object = Instantiate(card, canvas.Get());
        // Destroying the copy and running the frame stay out of the time, and copies don't pile up
        // under the canvas.
        state.PauseTiming();
        Destroy(object);
        loop.RunFrame(0.01);
        state.ResumeTiming();
    }
    scene->Dispose();
    Assets::Close();
}
BENCHMARK(InstantiateACard)->Unit(benchmark::kMicrosecond);

}  // namespace Engine
