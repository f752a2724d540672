/*
 * Offers two scenarios for trying out the daily quests, alike in their data file, minimum level
 * and state, and different only in how long the event lasts. After a scenario is applied, the
 * state's change is raised so that the quests follow it.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Quest/QuestFeature.h"

namespace Kavo::Features::Quest {

class QuestOverlayCheat final : public FeatureOverlayCheat<DailyQuestsClientConfigurationDataModel> {
public:
    static constexpr int ActiveMinLevel = 13;
    static constexpr std::int64_t ShortDurationSeconds = 30;

    QuestOverlayCheat(Ref<QuestFeatureConfiguration> configuration, Ref<QuestFeatureState> state,
                      Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)), _state(std::move(state)) {}

    std::string Title() const override { return "Daily Quests"; }

private:
    Builder Quests(std::string name) const {
        // What both scenarios share. _state is named as the state to replace, and is the same
        // object that OnOverlayChanged raises the change for.
        return Launch(std::move(name))
            .WithDataFromFile("Configs/DailyQuests/daily_quests")
            .WithMinLevel(ActiveMinLevel)
            .WithState(_state);
    }
    std::vector<Builder> CreateScenarios() override {
        return {Quests("Active"), Quests("Ends in 30 s").WithDuration(ShortDurationSeconds)};
    }
    // Has the quests read their state again, which the scenario has replaced.
    void OnOverlayChanged(const Scenario&) override { _state->RaiseChanged(); }

    Ref<QuestFeatureState> _state;
};

}  // namespace Kavo::Features::Quest
