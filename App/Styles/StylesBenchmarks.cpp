#include <benchmark/benchmark.h>

#include "Base/SteppedClock.h"
#include "Engine/Assets/Template.h"
#include "Engine/Drawing/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Screen.h"

namespace Engine {
namespace {

struct StylesScene {
    FrameLoop Loop{Make<SteppedClock>(UtcTime())};
    Ref<Scene> World = Make<Scene>(Loop);
    Handle<SceneObject> Root = Instantiate(Assets::Load<Template<>>("Scenes/Styles"), nullptr);
    StylesScene() { Loop.Step(1); }
    ~StylesScene() {
        World->Dispose();
        Assets::Close();
    }
};

// What a frame of the window costs without waiting for the screen: 1080 x 1920 pixels, on the processor where there is
// no other.
void DrawStyles(benchmark::State& state) {
    StylesScene styles;
    Painter painter;
    Renderer renderer;
    for (auto _ : state) {
        styles.Loop.RunFrame(1.0 / 60);
        Screen::Current().Paint(painter);
        benchmark::DoNotOptimize(renderer.Capture(painter));
    }
}
BENCHMARK(DrawStyles)->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures the part of drawing a frame that is our own code: making the triangles.
void PaintStyles(benchmark::State& state) {
    StylesScene styles;
    Painter painter;
    for (auto _ : state) {
        Screen::Current().Paint(painter);
    }
}
BENCHMARK(PaintStyles)->Unit(benchmark::kMicrosecond);

void ReadAPopup(benchmark::State& state) {
    FrameLoop loop;
    auto scene = Make<Scene>(loop);
    for (auto _ : state) {
        Assets::Add("Popup", R"({ "use": "Styles/Popup", "text": "Leave?", "children": {
            "Stay": { "use": "Styles/ButtonGreen", "text": "Stay" }, "Leave": { "use": "Styles/ButtonRed" } } })");
        benchmark::DoNotOptimize(Assets::Load<Template<>>("Popup"));
    }
    Assets::Close();
}
BENCHMARK(ReadAPopup)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
