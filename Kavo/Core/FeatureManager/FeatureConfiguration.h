#pragma once

#include "Kavo/Core/FeatureManager/FeatureDataType.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"

namespace Kavo::Core {

// The part of FeatureConfiguration that doesn't depend on its data.
class FeatureConfigurationBase : public Object, public IFeatureConfiguration {
public:
    Event<>& BeforeChanged() override { return _beforeChanged; }
    Event<>& Changed() override { return _changed; }
    void NotifyChanged() override;

    Entries GetEntries() const override;
    Entries GetStoredEntries() const override;
    std::vector<std::string> EventIds() const override;
    FeatureEntryRoute& Route() override { return *_route; }

    Ref<const void> ReadData(const JsonValue& json) const override { return _type.Read(json); }
    Ref<IFeatureConfigurationEntry> CreateEntry(FeatureConfigurationEntryData entry) const override;
    void ApplyConfiguration(FeatureConfigurationEntryData entry) override;
    void ClearData(std::string_view eventId) override;
    void ClearData() override;

    std::string Serialize() const override;
    void Restore(const JsonValue& saved) override;

    void Created() override;

protected:
    explicit FeatureConfigurationBase(const FeatureDataType& type) : _type(type) {}

private:
    virtual Ref<IFeatureConfigurationEntry> MakeEntry(FeatureConfigurationEntryData entry) const = 0;
    virtual Ref<const void> Merge(const Ref<const void>& existing, Ref<const void> incoming) const = 0;
    void Store(FeatureConfigurationEntryData entry);

    const FeatureDataType& _type;
    OrderedMap<std::string, Ref<IFeatureConfigurationEntry>> _entries;
    const Ref<FeatureEntryRoute> _route = Make<FeatureEntryRoute>();
    Event<> _beforeChanged;
    Event<> _changed;
    Subscription _routeChanged;
};

// What the server says of one feature, with an entry for each event. Each feature has one, registered as itself and as
// IFeatureConfiguration:
//
//     class RateUsFeatureConfiguration final : public FeatureConfiguration<RateUsConfigDto> {
//     public:
//         std::string Key() const override { return "rate_us"; }
//     };
//
//     if (auto entry = _configuration->GetRunningEntry()) {
//         Show(entry->EventId, *entry->Data);
//     }
template <class TData>
class FeatureConfiguration : public FeatureConfigurationBase {
public:
    using Entry = FeatureConfigurationEntry<TData>;

    FeatureConfiguration() : FeatureConfigurationBase(FeatureDataTypeOf<TData>) {}

    Ref<const Entry> GetEntry(std::string_view eventId = FeatureEventIds::Default) const {
        return Typed(IFeatureConfiguration::GetEntry(eventId));
    }
    Ref<const Entry> GetActiveEntry() const { return Typed(IFeatureConfiguration::GetActiveEntry()); }
    Ref<const Entry> GetRunningEntry() const { return Typed(IFeatureConfiguration::GetRunningEntry()); }

    // Applies what the device itself decides, as the default entry.
    void ApplyLocal(TData data) { ApplyConfiguration({.Data = std::make_shared<TData>(std::move(data))}); }

    bool IsValidData(const Ref<const void>& data) const final {
        return data && IsValid(*static_cast<const TData*>(data.get()));
    }

protected:
    // Data that isn't valid is never stored.
    virtual bool IsValid(const TData&) const { return true; }
    // Called when the server sends more of the same run.
    virtual TData MergeData(const TData&, const TData& incoming) const { return incoming; }

private:
    static Ref<const Entry> Typed(const Ref<IFeatureConfigurationEntry>& entry) {
        return std::static_pointer_cast<const Entry>(entry);
    }
    Ref<IFeatureConfigurationEntry> MakeEntry(FeatureConfigurationEntryData entry) const final {
        return std::make_shared<const Entry>(std::move(entry));
    }
    Ref<const void> Merge(const Ref<const void>& existing, Ref<const void> incoming) const final {
        return std::make_shared<const TData>(
            MergeData(*static_cast<const TData*>(existing.get()), *static_cast<const TData*>(incoming.get())));
    }
};

}  // namespace Kavo::Core
