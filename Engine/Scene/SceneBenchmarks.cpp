/*
 * Measures three costs of a frame: updating a tree with a few moving items, resuming waiting
 * coroutines, and creating and destroying objects. Each benchmark builds its own Game, which must
 * be gone before the next is made, because a second Scene throws. Setup stays outside the timed
 * loops, except where making objects is what is measured.
 */
#include <benchmark/benchmark.h>

#include "Base/SteppedClock.h"
#include "Engine/Scene/Scene.h"

namespace Engine {

class Mover : public Component {
public:
    void Update() override {
        auto& transform = OwnTransform();
        transform.SetAnchoredPosition(transform.AnchoredPosition() + Vector2(1, 0));
    }
};

struct Game {
    FrameLoop Loop{Make<SteppedClock>(UtcTime())};
    // Declared after Loop, so it is destroyed first, while the loop it refers to still exists.
    const Ref<Scene> World = Make<Scene>(Loop);
};

// Four levels: canvas, panels, rows, items.
static void FrameOf2000ObjectsOfWhich50Move(benchmark::State& state) {
    Game game;
    auto canvas = SceneObject::Create("canvas");
    canvas->OwnTransform().SetSize({1080, 1920});
    std::vector<Handle<SceneObject>> items;
    // 20 panels, 180 rows and 1800 items: 2001 objects with the canvas.
    for (int i = 0; i < 20; i++) {
        auto panel = SceneObject::Create("panel", canvas.Get());
        for (int j = 0; j < 9; j++) {
            auto row = SceneObject::Create("row", panel.Get());
            for (int k = 0; k < 10; k++) {
                items.push_back(SceneObject::Create("item", row.Get()));
            }
        }
    }
    for (std::size_t i = 0; i < 50; i++) {
        // Every 36th item, from 0 to 1764, so the movers are spread over all panels.
        items[i * items.size() / 50]->Add<Mover>();
    }
    for (auto _ : state) {
        game.Loop.RunFrame(1.0 / 60);
        // What drawing asks for.
        for (const auto& item : items) {
            benchmark::DoNotOptimize(item->OwnTransform().LocalToWorld());
        }
    }
}
BENCHMARK(FrameOf2000ObjectsOfWhich50Move);

static void ResumeAtTheNextFrame(benchmark::State& state) {
    Game game;
    CancellationSource source;
    auto flow = [](CancellationToken token) -> Task<> {
        while (true) {
            co_await NextFrame(token);
        }
    };
    std::vector<Task<>> flows;
    for (int i = 0; i < 1000; i++) {
        // Argument 0 gives a token without a source, 1 the token of the source above.
        flows.push_back(flow(state.range(0) ? source.Token() : CancellationToken()));
    }
    for (auto _ : state) {
        game.Loop.RunFrame(1.0 / 60);
    }
    state.SetItemsProcessed(state.iterations() * 1000);
    source.Cancel();
}
BENCHMARK(ResumeAtTheNextFrame)->ArgName("cancellable")->Arg(0)->Arg(1);

static void MakeAndDestroyObjects(benchmark::State& state) {
    Game game;
    auto parent = SceneObject::Create("parent");
    for (auto _ : state) {
        for (int i = 0; i < 1000; i++) {
            SceneObject::Create("item", parent.Get())->Add<Mover>();
        }
        // Destroy takes the object out of Children at once, which ends this loop; OnDestroyed and
        // the release follow in RunFrame.
        while (!parent->Children().empty()) {
            Destroy(parent->Children().back().get());
        }
        game.Loop.RunFrame(1.0 / 60);
    }
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(MakeAndDestroyObjects);

}  // namespace Engine
