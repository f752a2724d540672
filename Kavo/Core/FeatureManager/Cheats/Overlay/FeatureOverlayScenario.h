#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlay.h"
#include "Kavo/Core/FeatureManager/FeatureDataType.h"
#include "Kavo/Core/FeatureManager/FeaturePlacement.h"

namespace Kavo::Core {

// A scenario that a developer can have a feature play.
struct FeatureOverlayScenario {
    static constexpr auto EventIdPrefix = "cheat-";

    std::string Name;
    // Whether it takes the place of the feature's default entry, instead of being an event.
    bool IsPermanent = false;
    IFeatureOverlay::States IsolatedStates;
    std::function<Task<Ref<const void>>(CancellationToken token)> LoadDataAsync;
    // The launch without its data, which LoadDataAsync gives.
    FeatureOverlayLaunch Launch;

    const std::string& EventId() const { return Launch.EventId; }
    FeatureOverlayLaunch CreateLaunch(Ref<const void> data) const;
    // "Active 24h" gives cheat-active-24h.
    static std::string EventIdOf(std::string_view name);
};

namespace Detail {

Task<Ref<const void>> LoadScenarioDataAsync(std::string path, const FeatureDataType* type, CancellationToken token);
[[noreturn]] void ThrowNoScenarioData(const std::string& name);

}  // namespace Detail

// Scenarios are written as
//
//     Launch("Ends soon").WithDataFromFile("Configs/Momentum/active").WithDuration(30).WithState(_state)
//
// An event runs at once, for a day and for players of any room, unless more is said.
template <class TData>
class FeatureOverlayScenarioBuilder {
public:
    static constexpr std::int64_t DefaultDurationSeconds = 86'400;

    FeatureOverlayScenarioBuilder(std::string name, bool isPermanent) {
        _scenario.Launch.EventId = isPermanent ? FeatureEventIds::Default : FeatureOverlayScenario::EventIdOf(name);
        _scenario.Launch.DurationSeconds = isPermanent ? 0 : DefaultDurationSeconds;
        _scenario.Name = std::move(name);
        _scenario.IsPermanent = isPermanent;
    }

    FeatureOverlayScenarioBuilder& WithData(TData data) {
        _scenario.LoadDataAsync = [data = Ref<const void>(std::make_shared<const TData>(std::move(data)))](
                                      const CancellationToken&) { return Task<Ref<const void>>(ReadyTask(data)); };
        return *this;
    }
    // A file that the game ships, by its path in Assets/Streaming.
    FeatureOverlayScenarioBuilder& WithDataFromFile(std::string path) {
        _scenario.LoadDataAsync = [path = std::move(path)](CancellationToken token) {
            return Detail::LoadScenarioDataAsync(path, &FeatureDataTypeOf<TData>, std::move(token));
        };
        return *this;
    }
    FeatureOverlayScenarioBuilder& WithMinLevel(int level) { return Set(&FeatureOverlayLaunch::MinLevel, level); }
    FeatureOverlayScenarioBuilder& WithDuration(std::int64_t seconds) {
        return Set(&FeatureOverlayLaunch::DurationSeconds, seconds);
    }
    FeatureOverlayScenarioBuilder& WithStartDelay(std::int64_t seconds) {
        return Set(&FeatureOverlayLaunch::StartsInSeconds, seconds);
    }
    FeatureOverlayScenarioBuilder& WithPlacements(std::initializer_list<FeaturePlacement> placements) {
        return Set(&FeatureOverlayLaunch::Placements, std::optional(KeysOf(placements)));
    }
    FeatureOverlayScenarioBuilder& WithTriggers(std::initializer_list<FeatureTrigger> triggers) {
        return Set(&FeatureOverlayLaunch::Triggers, std::optional(KeysOf(triggers)));
    }
    FeatureOverlayScenarioBuilder& WithCooldown(std::int32_t triggers) {
        return Set(&FeatureOverlayLaunch::Cooldown, std::optional(triggers));
    }
    // The state begins afresh with the scenario.
    FeatureOverlayScenarioBuilder& WithState(Ref<IFeatureState> state) {
        _scenario.IsolatedStates.push_back(std::move(state));
        return *this;
    }

    // Throws an InvalidOperationError without data.
    Ref<const FeatureOverlayScenario> Build() const {
        if (!_scenario.LoadDataAsync) {
            Detail::ThrowNoScenarioData(_scenario.Name);
        }
        return std::make_shared<const FeatureOverlayScenario>(_scenario);
    }

private:
    // Does nothing for a permanent scenario, which has no launch.
    template <class TMember>
    FeatureOverlayScenarioBuilder& Set(TMember FeatureOverlayLaunch::* member, TMember value) {
        if (!_scenario.IsPermanent) {
            _scenario.Launch.*member = std::move(value);
        }
        return *this;
    }
    template <class TKey>
    static std::vector<std::string> KeysOf(std::initializer_list<TKey> keys) {
        std::vector<std::string> wire;
        for (const auto key : keys) {
            wire.emplace_back(Enums::TableOf<TKey>().Find(static_cast<std::int64_t>(key))->Wire);
        }
        return wire;
    }

    FeatureOverlayScenario _scenario;
};

}  // namespace Kavo::Core
