#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"
#include "Kavo/Core/FeatureManager/FeatureLayers.h"

namespace Kavo::Core {

using IFeatureEntryLayer = IFeatureLayer<FeatureConfigurationEntryData>;
using EntryHideLayer = FeatureHideLayer<FeatureConfigurationEntryData>;
using EntryOverrideLayer = FeatureOverrideLayer<FeatureConfigurationEntryData>;
using FeatureEntryRoute = FeatureLayerChain<FeatureConfigurationEntryData>;

// A feature's configuration for code that doesn't know its data: the feature manager fills it, saves it and tells when
// an event begins or ends. Features derive theirs from FeatureConfiguration. Main thread only.
class IFeatureConfiguration {
public:
    using Entries = std::vector<Ref<IFeatureConfigurationEntry>>;

    virtual ~IFeatureConfiguration() = default;

    // The name by which the server knows the feature.
    virtual std::string Key() const = 0;

    // BeforeChanged and Changed are raised after each change. BeforeChanged comes first, for what has to be right
    // before the features look.
    virtual Event<>& BeforeChanged() = 0;
    virtual Event<>& Changed() = 0;
    // Raises BeforeChanged and Changed. Call this when an event begins or ends, as no new data comes then.
    virtual void NotifyChanged() = 0;

    // The entries that the game goes by: the stored ones, after the layers of Route() have hidden some and added
    // others.
    virtual Entries GetEntries() const = 0;
    virtual Entries GetStoredEntries() const = 0;
    // The ids of the stored entries.
    virtual std::vector<std::string> EventIds() const = 0;
    virtual FeatureEntryRoute& Route() = 0;

    // Empty for an unknown event.
    Ref<IFeatureConfigurationEntry> GetEntry(std::string_view eventId = FeatureEventIds::Default) const;
    // The entry to show: the event that began first, else the next to come, else the default one. Empty without any.
    Ref<IFeatureConfigurationEntry> GetActiveEntry() const;
    // The active entry if it has begun, else empty.
    Ref<IFeatureConfigurationEntry> GetRunningEntry() const;
    // The id of the countdown to the end of the running event; empty if that has none.
    std::optional<std::string> GetRunningCountdownTimerId() const;

    // Reads data for an entry. Empty for null; throws a JsonError for what doesn't fit.
    virtual Ref<const void> ReadData(const JsonValue& json) const = 0;
    virtual bool IsValidData(const Ref<const void>& data) const = 0;
    // Makes an entry with this feature's key, without storing it.
    virtual Ref<IFeatureConfigurationEntry> CreateEntry(FeatureConfigurationEntryData entry) const = 0;
    // Stores the entry, without asking whether it is valid. Data of the same run may be merged with what is there.
    virtual void ApplyConfiguration(FeatureConfigurationEntryData entry) = 0;
    virtual void ClearData(std::string_view eventId) = 0;
    virtual void ClearData() = 0;

    // Returns the stored entries in the form in which they are saved; layers don't count.
    virtual std::string Serialize() const = 0;
    // Replaces all entries and raises nothing. Null, or what is no object, leaves the configuration empty. A bare
    // record of the feature's data becomes the default entry. Throws a JsonError for what doesn't fit.
    virtual void Restore(const JsonValue& saved) = 0;
};

}  // namespace Kavo::Core
