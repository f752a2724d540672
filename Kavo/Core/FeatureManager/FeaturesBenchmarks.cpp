/*
 * Measures how long it takes to restore twenty feature configurations from storage together. Each
 * one gets two events, is written once through the store before timing begins, and is read back in
 * every pass of the timed loop. The tasks advance on a frame loop that the benchmark drives
 * itself, so a measurement lasts until the slowest restore is done. The files go to a device
 * folder named after the process, which is removed at the end.
 */
#include <benchmark/benchmark.h>

#include "Base/SteppedClock.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Host/DesktopDevice.h"
#include "Kavo/Core/FeatureManager/Api/DailyQuestsDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureConfigurationStore.h"

namespace Kavo::Core {
namespace {

class Quests final : public FeatureConfiguration<DailyQuestsClientConfigurationDataModel> {
public:
    // The number keeps the keys apart, "quests_0" to "quests_19", so the twenty features don't
    // share one record.
    explicit Quests(int number) : _key("quests_" + std::to_string(number)) {}
    std::string Key() const override { return _key; }

private:
    const std::string _key;
};

// Twenty features with two events each, from their files.
void RestoreFeatures(benchmark::State& state) {
    const auto device = Make<DesktopDevice>();
    device->Folder = std::filesystem::temp_directory_path() / ("kavo-features-" + std::to_string(::getpid()));
    const auto before = SetDevice(device);
    {
        // The inner scope ends the loop, the store and the features before the former device is
        // put back and the folder removed.
        FrameLoop loop{Make<SteppedClock>(UtcTime())};
        const auto store = Make<FeatureConfigurationStore>(Make<EventBus>());
        std::vector<Ref<IFeatureConfiguration>> features;
        auto run = [&](auto start) {
            std::vector<Task<>> tasks;
            // All tasks are started before the first frame runs, so that they overlap instead of
            // following each other.
            for (const auto& feature : features) {
                tasks.push_back(start(feature));
            }
            const auto all = WhenAll(std::move(tasks));
            while (!all.IsFinished()) {
                loop.RunFrame(1.0 / 60);
            }
        };
        for (int i = 0; i < 20; i++) {
            auto feature = Make<Quests>(i);
            DailyQuestsClientConfigurationDataModel data;
            // With 20 quests of 3 rewards each, an event has 60 rewards and a feature 120.
            data.Quests.resize(20, {.Order = 1, .Rewards = std::vector<SkuItemDataModel>(3)});
            for (const auto* eventId : {"one", "two"}) {
                feature->ApplyConfiguration({.Data = std::make_shared<DailyQuestsClientConfigurationDataModel>(data),
                                             .EventId = eventId,
                                             .StartTimeSec = 1});
            }
            features.push_back(feature);
        }
        run([&](const auto& feature) { return store->WriteAsync(feature, {}); });
        for (auto _ : state) {
            run([&](const auto& feature) { return store->RestoreAsync(feature, {}); });
        }
        state.counters["events"] = static_cast<double>(features.back()->EventIds().size());
    }
    SetDevice(before);
    std::filesystem::remove_all(device->Folder);
}
BENCHMARK(RestoreFeatures)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Kavo::Core
