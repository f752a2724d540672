/*
 * Lays two layers over the entries and the availabilities of a feature: one hides what the server
 * sent, the other adds what a developer brings. Applying a scenario first resets the feature, then
 * isolates the given states and fills the adding layer. Hiding is kept apart from that, so it
 * outlasts any scenario. A key in _isolations is what marks a feature as having a scenario.
 */
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlay.h"

#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

// Reset has to come before Isolate, as it would otherwise end the new isolations along with the
// old ones. With no delay and a duration of 30, the event lasts from now - 1 to now + 30; with a
// delay of 600 and a duration of 60, from now + 600 to now + 660.
void FeatureOverlay::ApplyLaunch(IFeatureConfiguration& configuration, FeatureOverlayLaunch launch,
                                 const States& isolatedStates) {
    const auto key = configuration.Key();
    Reset(key);
    Isolate(key, isolatedStates);
    const auto now = ServerTime::UnixSeconds();
    const auto delay = launch.StartsInSeconds;
    EntriesOf(configuration)
        .Override->Set(configuration.CreateEntry({.Data = std::move(launch.Data),
                                                  .EventId = launch.EventId,
                                                  // A second ago, so that it runs already.
                                                  .StartTimeSec = delay > 0 ? now + delay : now - 1,
                                                  .EndTimeSec = now + delay + launch.DurationSeconds,
                                                  .Placements = std::move(launch.Placements),
                                                  .Triggers = std::move(launch.Triggers),
                                                  .Cooldown = launch.Cooldown}));
    // The minimum level is carried by the availability, not by the entry. The event id was copied
    // above rather than moved, because it is needed again here.
    OverlayAvailability(key, launch.EventId, launch.MinLevel);
}

void FeatureOverlay::ApplyPermanent(IFeatureConfiguration& configuration, Ref<const void> data,
                                    const States& isolatedStates) {
    Reset(configuration.Key());
    Isolate(configuration.Key(), isolatedStates);
    // Only the data is given, with no event id or times, and no availability is overlaid. Reset
    // has already removed that of an earlier launch.
    EntriesOf(configuration).Override->Set(configuration.CreateEntry({.Data = std::move(data)}));
}

// Doesn't touch _isolations, so calling this alone doesn't make the feature active. What it adds
// goes with the feature's next reset.
void FeatureOverlay::OverlayAvailability(const std::string& featureKey, const std::string& eventId, int minLevel) {
    AvailabilitiesOf(featureKey)
        .Override->Set(std::make_shared<const FeatureAvailability>(
            FeatureAvailability{featureKey, eventId, minLevel, FeatureLaunchStatus::Active}));
}

bool FeatureOverlay::IsLaunchOverlaid(const std::string& featureKey, const std::string& eventId) const {
    // Looks the layers up without AvailabilitiesOf, so that asking never adds any.
    const auto layers = _availabilityLayers.find(featureKey);
    return layers != _availabilityLayers.end() && layers->second.Override->Contains(eventId);
}

void FeatureOverlay::SetServerEntryEnabled(IFeatureConfiguration& configuration, const std::string& eventId,
                                           bool isEnabled) {
    // The entry and its availability are hidden together, which is why IsServerEntryEnabled needs
    // to ask only one of the two layers.
    EntriesOf(configuration).Hide->SetHidden(eventId, !isEnabled);
    AvailabilitiesOf(configuration.Key()).Hide->SetHidden(eventId, !isEnabled);
}

void FeatureOverlay::SetServerEntriesEnabled(IFeatureConfiguration& configuration, bool isEnabled) {
    EntriesOf(configuration).Hide->SetAllHidden(!isEnabled);
    AvailabilitiesOf(configuration.Key()).Hide->SetAllHidden(!isEnabled);
}

bool FeatureOverlay::IsServerEntryEnabled(const IFeatureConfiguration& configuration,
                                          const std::string& eventId) const {
    const auto layers = _entryLayers.find(configuration.Key());
    // A feature without layers has never had anything hidden, so its entries count as enabled.
    return layers == _entryLayers.end() || !layers->second.Hide->IsHidden(eventId);
}

// Empties _isolations before they end: whoever hears that a state is the player's own again may ask for scenarios.
void FeatureOverlay::Dispose() {
    std::exchange(_isolations, {}).clear();
    for (auto& [key, layers] : _entryLayers) {
        layers.Added = {};
    }
    for (auto& [key, layers] : _availabilityLayers) {
        layers.Added = {};
    }
}

FeatureOverlay::EntryLayers& FeatureOverlay::EntriesOf(IFeatureConfiguration& configuration) {
    const auto [layers, isNew] = _entryLayers.try_emplace(configuration.Key());
    if (isNew) {
        auto& route = configuration.Route();
        // Runs only on the first use of a feature; later scenarios reuse the layers. Braces are
        // evaluated from left to right, so the hiding layer is added first. The returned reference
        // stays valid when other features are added, as a map doesn't move its elements.
        layers->second.Added = {route.AddLayer(layers->second.Hide), route.AddLayer(layers->second.Override)};
    }
    return layers->second;
}

FeatureOverlay::AvailabilityLayers& FeatureOverlay::AvailabilitiesOf(const std::string& featureKey) {
    const auto [layers, isNew] = _availabilityLayers.try_emplace(featureKey);
    if (isNew) {
        layers->second.Added = {_availability->AddLayer(featureKey, layers->second.Hide),
                                _availability->AddLayer(featureKey, layers->second.Override)};
    }
    return layers->second;
}

void FeatureOverlay::Isolate(const std::string& featureKey, const States& states) {
    // Creates the key even if there are no states. IsActive looks for that key, so a scenario
    // without states counts as active too.
    auto& isolations = _isolations[featureKey];
    for (const auto& state : states) {
        isolations.push_back(state->Isolate());
    }
}

void FeatureOverlay::Reset(const std::string& featureKey) {
    // The extracted node leaves the map before its subscriptions end, so IsActive already answers
    // false to whoever is told of that. A feature without a scenario gives an empty node. The
    // hiding layers are left alone on purpose below.
    _isolations.extract(featureKey);
    if (const auto layers = _entryLayers.find(featureKey); layers != _entryLayers.end()) {
        layers->second.Override->Clear();
    }
    if (const auto layers = _availabilityLayers.find(featureKey); layers != _availabilityLayers.end()) {
        layers->second.Override->Clear();
    }
}

}  // namespace Kavo::Core
