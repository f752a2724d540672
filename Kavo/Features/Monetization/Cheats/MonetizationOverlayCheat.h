/*
 * Adds Monetization to the feature cheat overlay, with scenarios that launch an offer from a data
 * file and an action that clears the retired entries.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"

namespace Kavo::Features::Monetization {

class MonetizationOverlayCheat final : public FeatureOverlayCheat<OvraClientConfigurationDataModel> {
public:
    MonetizationOverlayCheat(Ref<OvraOfferFeatureConfiguration> configuration, Ref<OvraOfferFeatureState> state,
                             Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)), _state(std::move(state)) {}

    std::string Title() const override { return "Monetization"; }

private:
    std::vector<Builder> CreateScenarios() override {
        return {Offer("FTD", "simple_offer"), Offer("Free FTD", "simple_offer_free"),
                Offer("One + X", "one_plus_x_offer")};
    }
    std::vector<FeatureOverlayAction> CreateActions() override {
        // Captures the state and not this object, so the action doesn't depend on the cheat's
        // lifetime.
        return {{"Reset retirement (all entries)", [state = _state] { state->ClearRetired(); }}};
    }
    // Scenarios differ just in name and file; the placement, trigger and state are shared. The
    // file is relative to the Monetization configs, so "simple_offer" becomes
    // "Configs/Monetization/simple_offer".
    Builder Offer(std::string name, const std::string& file) const {
        return Launch(std::move(name))
            .WithDataFromFile("Configs/Monetization/" + file)
            .WithPlacements({FeaturePlacement::NavButton})
            .WithTriggers({FeatureTrigger::BackToLobby})
            .WithState(_state);
    }

    Ref<OvraOfferFeatureState> _state;
};

}  // namespace Kavo::Features::Monetization
