#include <benchmark/benchmark.h>

#include "Engine/Assets/Template.h"
#include "Engine/Scene/Scene.h"

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/A2BAnimation/CoinsExplosionAnimationView.h"
#include "Kavo/Core/UI/SceneInstaller.h"

namespace Kavo::Core {
namespace {

// Four bingos at once send sixty coins with their trails to a balance that moves. Drawing isn't measured.
void FlySixtyCoins(benchmark::State& state) {
    FrameLoop loop;
    auto world = Make<Scene>(loop);
    auto root = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    ContainerBuilder builder;
    builder.Install(SceneInstaller{*root});
    builder.Install<A2BAnimationInstaller>();
    auto scope = builder.Build();

    CancellationSource end;
    auto balance = SceneObject::Create("Balance", root->Find("ScreensContainer").Get());
    for (int bingo = 0; bingo < 4; bingo++) {
        auto flight = scope->Resolve<IA2BAnimationFactory>()->Create3D(
            scope->Resolve<IA2BFlyingPrefabProvider>()->GetFlying3DPrefab("Coins"));
        flight->WithPreset(scope->Resolve<IA2BPresetProvider>()->GetPresetById(PresetIds::QuestReward3D))
            .WithAmount(15)
            .WithSpawnDelay(0)
            .WithDuration(1e6f)
            .WithEndRectTransform(&balance->OwnTransform(), true);
        Forget(flight->PlayAsync(end.Token()));
    }
    for (int frame = 0; frame < 20; frame++) {
        loop.RunFrame(1.0 / 60);
    }
    for (auto _ : state) {
        balance->OwnTransform().SetAnchoredPosition(balance->OwnTransform().AnchoredPosition() + Vector2(0.1f, 0));
        loop.RunFrame(1.0 / 60);
    }
    end.Cancel();
    scope->Dispose();
    world->Dispose();
}
BENCHMARK(FlySixtyCoins)->Unit(benchmark::kMicrosecond);

// The same coins as they burst out of four stamps.
void BurstSixtyCoins(benchmark::State& state) {
    FrameLoop loop;
    auto world = Make<Scene>(loop);
    auto chest = SceneObject::Create("Chest");
    std::vector<Handle<CoinsExplosionAnimationView>> bursts;
    for (int bingo = 0; bingo < 4; bingo++) {
        bursts.push_back(
            Instantiate(Assets::Load<Template<CoinsExplosionAnimationView>>("Flying/CoinsExplosion"), nullptr));
        bursts.back()->SetTarget(&chest->OwnTransform());
        bursts.back()->SetAmount(15);
    }
    // Measures only the first half of a flight, in which all coins are still there.
    constexpr int Frames = 30;
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % Frames == 0) {
            state.PauseTiming();
            for (const auto& burst : bursts) {
                burst->Initialize();
                Forget(burst->PlayFxAsync());
            }
            loop.RunFrame(1.0 / 60);
            state.ResumeTiming();
        }
        loop.RunFrame(1.0 / 60);
    }
    world->Dispose();
}
BENCHMARK(BurstSixtyCoins)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Kavo::Core
