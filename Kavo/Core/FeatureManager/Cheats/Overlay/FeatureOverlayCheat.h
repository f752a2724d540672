#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayScenario.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"

namespace Kavo::Core {

// An additional button for a feature.
struct FeatureOverlayAction {
    std::string Name;
    std::function<void()> Execute;
};

// What developers can do with one feature.
class IFeatureOverlayCheat {
public:
    using Scenario = Ref<const FeatureOverlayScenario>;

    virtual ~IFeatureOverlayCheat() = default;
    virtual std::string FeatureKey() const = 0;
    virtual std::string Title() const = 0;
    // Null without a scenario, and after somebody else has ended it.
    virtual Scenario ActiveScenario() const = 0;
    virtual const std::vector<Scenario>& Scenarios() = 0;
    virtual const std::vector<FeatureOverlayAction>& Actions() = 0;
    // All entries of the server, hidden ones too.
    virtual IFeatureConfiguration::Entries GetServerEntries() const = 0;
    virtual bool IsServerEntryEnabled(const std::string& eventId) const = 0;
    virtual void SetServerEntryEnabled(const std::string& eventId, bool isEnabled) = 0;
    virtual void SetServerEntriesEnabled(bool isEnabled) = 0;
    // Applies the scenario. What fails is logged; ActiveScenario() tells whether it was applied.
    virtual Task<> ApplyAsync(Scenario scenario) = 0;
    virtual void Clear() = 0;
    // Writes the data of an entry or a scenario as JSON.
    virtual std::string WriteData(const Ref<const void>& data) const = 0;
};

// The part of FeatureOverlayCheat that doesn't depend on the feature's data.
class FeatureOverlayCheatBase : public Object, public IFeatureOverlayCheat {
public:
    std::string FeatureKey() const override { return _configuration->Key(); }
    std::string Title() const override { return FeatureKey(); }
    Scenario ActiveScenario() const override;
    const std::vector<Scenario>& Scenarios() override;
    const std::vector<FeatureOverlayAction>& Actions() override;
    IFeatureConfiguration::Entries GetServerEntries() const override { return _configuration->GetStoredEntries(); }
    bool IsServerEntryEnabled(const std::string& eventId) const override {
        return _overlay->IsServerEntryEnabled(*_configuration, eventId);
    }
    void SetServerEntryEnabled(const std::string& eventId, bool isEnabled) override;
    void SetServerEntriesEnabled(bool isEnabled) override;
    Task<> ApplyAsync(Scenario scenario) override;
    void Clear() override;

protected:
    FeatureOverlayCheatBase(Ref<IFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay)
        : _configuration(std::move(configuration)), _overlay(std::move(overlay)) {}

    // Called once.
    virtual std::vector<FeatureOverlayAction> CreateActions() { return {}; }
    // Called after each change, with null when no scenario is applied any more.
    virtual void OnOverlayChanged(const Scenario&) {}
    void ApplyScenario(const Scenario& scenario, Ref<const void> data);

private:
    virtual std::vector<Scenario> BuildScenarios() = 0;
    Task<> LoadAndApplyAsync(Scenario scenario);

    Ref<IFeatureConfiguration> _configuration;
    Ref<IFeatureOverlay> _overlay;
    std::optional<std::vector<Scenario>> _scenarios;
    std::optional<std::vector<FeatureOverlayAction>> _actions;
    Scenario _appliedScenario;
};

// Derive from it what a feature offers to developers, and register that with RegisterFeatureOverlayCheat. TData is that
// of the feature's configuration.
template <class TData>
class FeatureOverlayCheat : public FeatureOverlayCheatBase {
public:
    FeatureOverlayCheat(Ref<FeatureConfiguration<TData>> configuration, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheatBase(std::move(configuration), std::move(overlay)) {}

    std::string WriteData(const Ref<const void>& data) const final {
        return FeatureDataTypeOf<TData>.Write(data.get());
    }

protected:
    using Builder = FeatureOverlayScenarioBuilder<TData>;
    static Builder Launch(std::string name) { return Builder(std::move(name), false); }
    static Builder Permanent(std::string name) { return Builder(std::move(name), true); }

    // Called once.
    virtual std::vector<Builder> CreateScenarios() = 0;

private:
    std::vector<Scenario> BuildScenarios() final {
        std::vector<Scenario> scenarios;
        for (const auto& builder : CreateScenarios()) {
            scenarios.push_back(builder.Build());
        }
        return scenarios;
    }
};

class FeatureOverlayCheatRegistry final : public Object {
public:
    Event<> Changed;

    const std::vector<Ref<IFeatureOverlayCheat>>& Cheats() const { return _cheats; }
    // Empty for a feature that has none.
    Ref<IFeatureOverlayCheat> Find(std::string_view featureKey) const;
    [[nodiscard]] Subscription Add(Ref<IFeatureOverlayCheat> cheat);

private:
    std::vector<Ref<IFeatureOverlayCheat>> _cheats;
};

// Lists the cheat as long as its scope lives. If it can't be made, that is reported, and the scope goes on without it.
template <std::derived_from<IFeatureOverlayCheat> TCheat>
class FeatureOverlayCheatEntry final : public Object, public IInitializable {
public:
    FeatureOverlayCheatEntry(Ref<FeatureOverlayCheatRegistry> registry, Lazy<TCheat> cheat)
        : _registry(std::move(registry)), _cheat(std::move(cheat)) {}
    void Initialize() override {
        RunReporting([this] { _listed = _registry->Add(_cheat.Get()); });
    }
    void Dispose() override { _listed.Reset(); }

private:
    Ref<FeatureOverlayCheatRegistry> _registry;
    Lazy<TCheat> _cheat;
    Subscription _listed;
};

template <std::derived_from<IFeatureOverlayCheat> TCheat>
void RegisterFeatureOverlayCheat(ContainerBuilder& builder) {
    builder.Register<TCheat>(Lifetime::Singleton);
    builder.Register<FeatureOverlayCheatEntry<TCheat>>(Lifetime::Singleton).template As<IInitializable>();
}

}  // namespace Kavo::Core
