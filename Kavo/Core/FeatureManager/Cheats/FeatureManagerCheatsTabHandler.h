/*
 * Declares a tab of the cheats menu that is filled from the overlay cheats of the features and
 * lets a developer apply or inspect their scenarios. The base class gets the tab's registry and
 * asks for its id and content, while this class keeps the scope, the inspector object and its
 * subscriptions between calls.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"

namespace Kavo::Core {

// Shows what the server says of all features, what is stored of that, and the scenarios that can take its place.
class FeatureManagerCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // Features are looked up when the tab is shown.
    FeatureManagerCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<Resolver> scope)
        : BaseCheatsTabHandler(std::move(registry)), _scope(std::move(scope)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    using Settings = std::vector<std::pair<std::string, std::string>>;
    using Cheat = Ref<IFeatureOverlayCheat>;

    std::string TabId() const override { return "Feature manager"; }
    void BuildContent() override;
    void AddCheat(const Cheat& cheat);
    void AddServerEntry(SceneObject& panel, const Cheat& cheat, const Ref<IFeatureConfigurationEntry>& entry);
    void AddScenario(SceneObject& panel, const Cheat& cheat, const IFeatureOverlayCheat::Scenario& scenario);
    void AddFeatureStates();
    void ClearState(const std::string& featureKey, const std::string& eventId);
    void AddAvailabilities();
    Handle<SceneObject> AddPanel(const std::string& key, const std::string& title);

    // Both arguments are taken by value because a coroutine keeps its parameters for as long as it
    // runs. AddScenario only has references, which may be gone by the time the coroutine goes on.
    Task<> ApplyAsync(Cheat cheat, IFeatureOverlayCheat::Scenario scenario);
    Task<> InspectAsync(Cheat cheat, IFeatureOverlayCheat::Scenario scenario);
    void ShowInspector(const std::string& title, const Settings& settings, const std::string& json);
    bool IsRetired(const std::string& featureKey, const std::string& eventId) const;

    // Kept whole, because the constructor looks nothing up itself.
    Ref<Resolver> _scope;
    std::set<std::string> _openPanels;
    Handle<SceneObject> _inspector;
    // Whoever drops a subscription ends it, so these have to be held for as long as the tab
    // listens.
    std::vector<Subscription> _changes;
    bool _hasChanged = false;
};

}  // namespace Kavo::Core
