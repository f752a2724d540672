/*
 * Offers a single scenario for launching the puzzles by hand: its data comes from a config file,
 * and the minimum level and the duration come from the constants here.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Puzzles/PuzzlesFeature.h"

namespace Kavo::Features::Puzzles {

class PuzzlesOverlayCheat final : public FeatureOverlayCheat<OvraClientConfigurationDataModel> {
public:
    static constexpr int ActiveMinLevel = 35;
    // One day: 24 * 3,600 seconds.
    static constexpr std::int64_t ActiveDurationSeconds = 86'400;

    PuzzlesOverlayCheat(Ref<PuzzlesFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)) {}

    std::string Title() const override { return "Puzzles"; }

private:
    // The builders are returned by value, so each call describes the scenario afresh.
    std::vector<Builder> CreateScenarios() override {
        return {Launch("Active")
                    .WithDataFromFile("Configs/ovra_puzzle")
                    .WithMinLevel(ActiveMinLevel)
                    .WithDuration(ActiveDurationSeconds)};
    }
};

}  // namespace Kavo::Features::Puzzles
