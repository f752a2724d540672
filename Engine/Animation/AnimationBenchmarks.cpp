/*
 * Measures what a frame of 1/60 second costs with many animations running. Both benchmarks build
 * their scene before the timed loop, so only RunFrame counts. The animations repeat for ever, so
 * the work doesn't run out, however many frames are measured.
 */
#include <benchmark/benchmark.h>

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Scene/Scene.h"

namespace Engine {
namespace {

// The order matters: the scene is made with the loop, and members are destroyed in reverse, so the
// loop outlives this reference to the scene.
struct World {
    FrameLoop Loop;
    Ref<Scene> Current = Make<Scene>(Loop);
};

// A screen of 2,000 objects, 50 of them moved by clips and tweens.
void AnimateFiftyOfTwoThousand(benchmark::State& state) {
    World world;
    auto clip = std::make_shared<const Clip>(Json::Read<Clip>(
        R"({ "length": 1, "loop": true, "tracks": [{ "member": "scale", "keys": [[0, 1], [0.5, 1.2], [1, 1]] },
                                                   { "member": "position.y", "keys": [[0, 0], [1, 50]] }] })"));
    for (int row = 0; row < 50; ++row) {
        auto parent = SceneObject::Create("Row");
        // Starts at 1 because the parent counts too: 50 rows of 1 + 39 objects make 2,000.
        for (int index = 1; index < 40; ++index) {
            SceneObject::Create("Cell", parent.Get());
        }
        // Even rows play the shared clip, odd ones a tween: 25 of each.
        if (row % 2 == 0) {
            auto player = parent->Add<ClipPlayer>();
            player->Add(clip, "Sway");
            player->Play("Sway");
        } else {
            Tween::Rotate(parent, 90, 1).Loops(Tween::Forever, Tween::Yoyo);
        }
    }
    for (auto _ : state) {
        world.Loop.RunFrame(1.0 / 60);
    }
    world.Current->Dispose();
}
BENCHMARK(AnimateFiftyOfTwoThousand)->Unit(benchmark::kMicrosecond);

// Each coin flies a curve, turns, grows and shrinks.
void FlySixtyCoins(benchmark::State& state) {
    World world;
    for (int index = 0; index < 60; ++index) {
        auto coin = SceneObject::Create("Coin");
        // Half way, at 0.5, the coin is at x = 250 and y = 200.
        auto fly = [coin](float way) { coin->OwnTransform().SetPosition({way * 500, way * way * 800, 0}); };
        Sequence()
            .Append(Tween::Value(0, 1, 0.8, fly).LinkTo(coin))
            .Join(Tween::Rotate(coin, 720, 0.8))
            .Join(Tween::Scale(coin, 1.3f, 0.4))
            .Append(Tween::Scale(coin, 0, 0.2))
            .Loops(Tween::Forever)
            .LinkTo(coin);
    }
    for (auto _ : state) {
        world.Loop.RunFrame(1.0 / 60);
    }
    world.Current->Dispose();
}
BENCHMARK(FlySixtyCoins)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
