/*
 * Offers ready-made launches of the momentum event for testing its start, its running phase and
 * its end. The scenarios share one builder that sets the data file and the minimum level, and
 * differ in duration and start delay.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Momentum/MomentumFeature.h"

namespace Kavo::Features::Momentum {

class MomentumOverlayCheat final : public FeatureOverlayCheat<OvraClientConfigurationDataModel> {
public:
    static constexpr int ActiveMinLevel = 20;
    // 30 days: 30 * 24 * 3600 = 2,592,000 seconds.
    static constexpr std::int64_t ActiveDurationSeconds = 2'592'000;
    // Serves as the duration of the event that ends soon and as the delay of the one that starts
    // soon.
    static constexpr std::int64_t ShortDurationSeconds = 30;

    MomentumOverlayCheat(Ref<MomentumFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)) {}

    std::string Title() const override { return "Momentum"; }

private:
    static Builder Rocket(std::string name) {
        return Launch(std::move(name)).WithDataFromFile("Configs/Momentum/ovra_momentum").WithMinLevel(ActiveMinLevel);
    }
    std::vector<Builder> CreateScenarios() override {
        return {Rocket("Active").WithDuration(ActiveDurationSeconds),
                Rocket("Ends in 30 sec").WithDuration(ShortDurationSeconds),
                Rocket("Starts in 30 sec").WithStartDelay(ShortDurationSeconds).WithDuration(ActiveDurationSeconds)};
    }
};

}  // namespace Kavo::Features::Momentum
