#pragma once

#include "Kavo/Core/FeatureManager/IFeatureAvailabilityService.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/IFeatureState.h"

namespace Kavo::Core {

// An event that a developer tries out.
struct FeatureOverlayLaunch {
    std::string EventId;
    Ref<const void> Data;
    int MinLevel = 0;
    std::int64_t StartsInSeconds = 0;
    std::int64_t DurationSeconds = 0;
    std::optional<std::vector<std::string>> Placements;
    std::optional<std::vector<std::string>> Triggers;
    std::optional<std::int32_t> Cooldown;
};

// Lets developers try out other events than the server sent, one scenario for each feature. The feature manager takes
// the scenario for an entry of the server, and sees the server's own entries only as far as they are switched on.
// Nothing of this is stored or sent, and it ends with the app's scope.
class IFeatureOverlay {
public:
    using States = std::vector<Ref<IFeatureState>>;

    virtual ~IFeatureOverlay() = default;
    // Whether the feature has a scenario.
    virtual bool IsActive(const std::string& featureKey) const = 0;
    // Replaces the feature's scenario. The isolated states begin afresh, and are the player's own again when the
    // scenario ends.
    virtual void ApplyLaunch(IFeatureConfiguration& configuration, FeatureOverlayLaunch launch,
                             const States& isolatedStates) = 0;
    // Replaces the feature's scenario, too, but the data becomes the feature's default entry instead of an event.
    virtual void ApplyPermanent(IFeatureConfiguration& configuration, Ref<const void> data,
                                const States& isolatedStates) = 0;
    virtual void OverlayAvailability(const std::string& featureKey, const std::string& eventId, int minLevel) = 0;
    virtual bool IsLaunchOverlaid(const std::string& featureKey, const std::string& eventId) const = 0;
    // Server entries that are switched off here stay off when a scenario ends.
    virtual void SetServerEntryEnabled(IFeatureConfiguration& configuration, const std::string& eventId,
                                       bool isEnabled) = 0;
    virtual void SetServerEntriesEnabled(IFeatureConfiguration& configuration, bool isEnabled) = 0;
    virtual bool IsServerEntryEnabled(const IFeatureConfiguration& configuration, const std::string& eventId) const = 0;
    virtual void Clear(IFeatureConfiguration& configuration) = 0;
};

class FeatureOverlay final : public Object, public IFeatureOverlay {
public:
    explicit FeatureOverlay(Ref<IFeatureAvailabilityService> availability) : _availability(std::move(availability)) {}

    bool IsActive(const std::string& featureKey) const override { return _isolations.contains(featureKey); }
    void ApplyLaunch(IFeatureConfiguration& configuration, FeatureOverlayLaunch launch,
                     const States& isolatedStates) override;
    void ApplyPermanent(IFeatureConfiguration& configuration, Ref<const void> data,
                        const States& isolatedStates) override;
    void OverlayAvailability(const std::string& featureKey, const std::string& eventId, int minLevel) override;
    bool IsLaunchOverlaid(const std::string& featureKey, const std::string& eventId) const override;
    void SetServerEntryEnabled(IFeatureConfiguration& configuration, const std::string& eventId,
                               bool isEnabled) override;
    void SetServerEntriesEnabled(IFeatureConfiguration& configuration, bool isEnabled) override;
    bool IsServerEntryEnabled(const IFeatureConfiguration& configuration, const std::string& eventId) const override;
    void Clear(IFeatureConfiguration& configuration) override { Reset(configuration.Key()); }
    void Dispose() override;

private:
    // The hiding layer comes first, so that it never hides what a developer has brought.
    template <class TItem>
    struct Layers {
        Ref<FeatureHideLayer<TItem>> Hide = Make<FeatureHideLayer<TItem>>();
        Ref<FeatureOverrideLayer<TItem>> Override = Make<FeatureOverrideLayer<TItem>>();
        std::array<Subscription, 2> Added;
    };
    using EntryLayers = Layers<FeatureConfigurationEntryData>;
    using AvailabilityLayers = Layers<FeatureAvailability>;

    EntryLayers& EntriesOf(IFeatureConfiguration& configuration);
    AvailabilityLayers& AvailabilitiesOf(const std::string& featureKey);
    void Isolate(const std::string& featureKey, const States& states);
    void Reset(const std::string& featureKey);

    Ref<IFeatureAvailabilityService> _availability;
    std::map<std::string, EntryLayers> _entryLayers;
    std::map<std::string, AvailabilityLayers> _availabilityLayers;
    std::map<std::string, std::vector<Subscription>> _isolations;
};

}  // namespace Kavo::Core
