/*
 * Takes a scenario from loading its data through the validity check to the overlay, and remembers
 * which one was applied last. Nothing in the overlay changes until the data has proved valid. The
 * registry at the end lists the cheats of the features and tells listeners when that list changes.
 */
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"

#include "Kavo/Core/Utility/LocalConfigLoader.h"

namespace Kavo::Core {

static const ClassLogger Log("FeatureOverlayCheat");

FeatureOverlayLaunch FeatureOverlayScenario::CreateLaunch(Ref<const void> data) const {
    // Works on a copy, because the scenario is shared and may be applied again.
    auto launch = Launch;
    launch.Data = std::move(data);
    return launch;
}

// A gap is only noted, and becomes a hyphen when another letter or digit follows. "- Soon! -" thus
// gives cheat-soon, without a hyphen at either end. Everything but ASCII letters and digits is a
// gap, so "Soon" and "Soon!" share an id.
std::string FeatureOverlayScenario::EventIdOf(std::string_view name) {
    std::string slug;
    bool hasGap = false;
    for (const char letter : Text::Lower(name)) {
        if ((letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9')) {
            if (hasGap && !slug.empty()) {
                slug += '-';
            }
            slug += letter;
            hasGap = false;
        } else {
            hasGap = true;
        }
    }
    return EventIdPrefix + slug;
}

// The type is held as a bare pointer across the waits, so it must outlive the task. The builder
// passes the address of a global.
Task<Ref<const void>> Detail::LoadScenarioDataAsync(std::string path, const FeatureDataType* type,
                                                    CancellationToken token) {
    const auto text = co_await LocalConfigLoader::ReadAsync(std::move(path), std::move(token));
    co_await MainThread();
    co_return type->Read(Json::Parse(text));
}

void Detail::ThrowNoScenarioData(const std::string& name) {
    throw InvalidOperationError("Overlay scenario '" + name + "' has no data; call WithData or WithDataFromFile.");
}

// The remembered scenario alone proves nothing, since others can clear or replace it through the
// overlay directly. A launch must therefore also still have its event id overlaid.
IFeatureOverlayCheat::Scenario FeatureOverlayCheatBase::ActiveScenario() const {
    const auto key = FeatureKey();
    const auto& applied = _appliedScenario;
    return applied && _overlay->IsActive(key) &&
                   (applied->IsPermanent || _overlay->IsLaunchOverlaid(key, applied->EventId()))
               ? applied
               : nullptr;
}

// Built on first use, because the constructor of a base class can't reach the overrides of a
// derived one. Keeping the result also keeps the pointers by which scenarios are compared.
const std::vector<IFeatureOverlayCheat::Scenario>& FeatureOverlayCheatBase::Scenarios() {
    if (!_scenarios) {
        _scenarios = BuildScenarios();
    }
    return *_scenarios;
}

const std::vector<FeatureOverlayAction>& FeatureOverlayCheatBase::Actions() {
    if (!_actions) {
        _actions = CreateActions();
    }
    return *_actions;
}

void FeatureOverlayCheatBase::SetServerEntryEnabled(const std::string& eventId, bool isEnabled) {
    _overlay->SetServerEntryEnabled(*_configuration, eventId, isEnabled);
    // The scenario stays as it was, but it is passed on because null would mean that none is
    // applied.
    OnOverlayChanged(_appliedScenario);
}

void FeatureOverlayCheatBase::SetServerEntriesEnabled(bool isEnabled) {
    _overlay->SetServerEntriesEnabled(*_configuration, isEnabled);
    OnOverlayChanged(_appliedScenario);
}

Task<> FeatureOverlayCheatBase::ApplyAsync(Scenario scenario) {
    // Settled turns an exception into a result, so a failure ends up in the log and not with the
    // caller.
    const auto applied = co_await Settled(LoadAndApplyAsync(scenario));
    if (!applied.IsCompleted()) {
        Log->Error("Failed to apply overlay scenario '" + scenario->Name + "' of '" + FeatureKey() + "'",
                   applied.Error());
    }
}

Task<> FeatureOverlayCheatBase::LoadAndApplyAsync(Scenario scenario) {
    auto data = co_await scenario->LoadDataAsync({});
    // Until here the earlier scenario is untouched, so it stays in place if loading throws or the
    // data is invalid.
    if (_configuration->IsValidData(data)) {
        ApplyScenario(scenario, std::move(data));
    } else {
        Log->Warn("Overlay scenario '" + scenario->Name + "' of '" + FeatureKey() + "' has invalid data.");
    }
}

void FeatureOverlayCheatBase::ApplyScenario(const Scenario& scenario, Ref<const void> data) {
    if (scenario->IsPermanent) {
        _overlay->ApplyPermanent(*_configuration, std::move(data), scenario->IsolatedStates);
    } else {
        _overlay->ApplyLaunch(*_configuration, scenario->CreateLaunch(std::move(data)), scenario->IsolatedStates);
    }
    // Set only once the overlay has taken the scenario, and before the hook runs, so that
    // ActiveScenario() already gives the new one there.
    _appliedScenario = scenario;
    OnOverlayChanged(scenario);
}

void FeatureOverlayCheatBase::Clear() {
    // Ends whatever scenario the feature has, even one that didn't come from this cheat. Hidden
    // server entries stay hidden.
    _overlay->Clear(*_configuration);
    _appliedScenario = nullptr;
    OnOverlayChanged(nullptr);
}

Ref<IFeatureOverlayCheat> FeatureOverlayCheatRegistry::Find(std::string_view featureKey) const {
    // If two cheats share a key, the one added first is found.
    const auto cheat = std::ranges::find(_cheats, featureKey, &IFeatureOverlayCheat::FeatureKey);
    return cheat == _cheats.end() ? nullptr : *cheat;
}

Subscription FeatureOverlayCheatRegistry::Add(Ref<IFeatureOverlayCheat> cheat) {
    // Taken before the move, which leaves cheat empty. The pointer only serves to recognise the
    // cheat again and is never followed.
    auto* added = cheat.get();
    _cheats.push_back(std::move(cheat));
    Changed.Raise();
    // The weak reference keeps the subscription from prolonging the registry's life, and makes
    // ending it harmless once the registry is gone.
    return Subscription([weak = Weak<FeatureOverlayCheatRegistry>(Self(this)), added] {
        if (const auto self = weak.lock()) {
            std::erase_if(self->_cheats, [added](const auto& each) { return each.get() == added; });
            self->Changed.Raise();
        }
    });
}

}  // namespace Kavo::Core
