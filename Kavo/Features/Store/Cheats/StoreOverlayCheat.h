/*
 * Gives the store feature an overlay cheat with three permanent scenarios, two filled from files
 * and one with empty data.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Store/StoreFeature.h"

namespace Kavo::Features::Store {

class StoreOverlayCheat final : public FeatureOverlayCheat<StoreClientConfigurationDataModel> {
public:
    StoreOverlayCheat(Ref<StoreFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)) {}

    std::string Title() const override { return "Store"; }

private:
    // Empty data brings no Sections, so StoreViewController finds neither offers nor singles and
    // shows its maintenance overlay.
    std::vector<Builder> CreateScenarios() override {
        return {Permanent("Available").WithDataFromFile("Configs/store"),
                Permanent("Coins").WithDataFromFile("Configs/store-coins"),
                Permanent("Under maintenance").WithData({})};
    }
};

}  // namespace Kavo::Features::Store
