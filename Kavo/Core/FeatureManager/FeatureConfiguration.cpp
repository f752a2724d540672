/*
 * Keeps a feature's events by id, picks the one that counts now, and turns them into JSON and
 * back. Entries come in through ApplyConfiguration or Restore, and both end in Store, which
 * replaces an entry as a whole. GetEntries passes the stored entries through the route, and the
 * lookups build on it; EventIds and Serialize read _entries directly, so what a layer adds is not
 * saved. ApplyConfiguration and ClearData report their changes through NotifyChanged, but Restore
 * raises nothing.
 */
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"

namespace Kavo::Core {

namespace {

constexpr auto EnvelopeMarker = "$featureConfig";

struct SavedEntry {
    std::optional<std::string> FeatureKey;
    JsonValue Data;
    std::optional<std::string> EventId;
    std::optional<std::string> RunId;
    std::optional<std::int64_t> StartTimeSec;
    std::optional<std::int64_t> EndTimeSec;
    std::optional<std::vector<std::string>> Placements;
    std::optional<std::vector<std::string>> Triggers;
    std::optional<std::int32_t> Cooldown;
};
BOOST_DESCRIBE_STRUCT(SavedEntry, (),
                      (FeatureKey, Data, EventId, RunId, StartTimeSec, EndTimeSec, Placements, Triggers, Cooldown))

struct Envelope {
    // Restore looks only for the key, not for this value.
    JsonValue Marker = 1;
    std::vector<SavedEntry> Entries;

    static constexpr auto JsonRules = Json::Stored(Json::Member(&Envelope::Marker, Json::Name(EnvelopeMarker)));
};
BOOST_DESCRIBE_STRUCT(Envelope, (), (Marker, Entries))

}  // namespace

Ref<IFeatureConfigurationEntry> IFeatureConfiguration::GetEntry(std::string_view eventId) const {
    const auto entries = GetEntries();
    const auto entry = std::ranges::find(entries, eventId, [](const auto& each) { return each->EventId; });
    return entry == entries.end() ? nullptr : *entry;
}

// Active events other than the default come first. Among them the one that began earliest wins, or
// the one that begins soonest if none has begun. With starts at 100 and 300, the first is chosen
// both at 50 and at 200; if it is over by 350, the second is. The default entry is returned only
// if no other is active, so even an upcoming event takes its place.
Ref<IFeatureConfigurationEntry> IFeatureConfiguration::GetActiveEntry() const {
    auto entries = GetEntries();
    std::erase_if(entries, [](const auto& entry) { return !entry->IsActive(); });
    const auto untimed = std::ranges::stable_partition(
        entries, [](const auto& entry) { return !FeatureEventIds::IsDefault(entry->EventId); });
    const std::ranges::subrange timed(entries.begin(), untimed.begin());
    if (timed.empty()) {
        return untimed.empty() ? nullptr : untimed.front();
    }
    std::ranges::stable_sort(timed, {}, [](const auto& entry) { return entry->StartTimeSec.value_or(0); });
    const auto begun = std::ranges::find_if(timed, [](const auto& entry) { return !entry->IsUpcoming(); });
    return begun == timed.end() ? timed.front() : *begun;
}

Ref<IFeatureConfigurationEntry> IFeatureConfiguration::GetRunningEntry() const {
    auto entry = GetActiveEntry();
    return entry && entry->IsRunning() ? entry : nullptr;
}

std::optional<std::string> IFeatureConfiguration::GetRunningCountdownTimerId() const {
    const auto entry = GetRunningEntry();
    return entry && entry->EndTimeSec.value_or(0) > 0 ? std::optional(entry->CountdownTimerId()) : std::nullopt;
}

void FeatureConfigurationBase::Created() {
    _routeChanged = _route->Changed.Subscribe(this, &FeatureConfigurationBase::NotifyChanged);
}

void FeatureConfigurationBase::NotifyChanged() {
    // Listeners of BeforeChanged are all called before the first of Changed, and both already see
    // the new entries.
    _beforeChanged.RaiseReporting();
    _changed.RaiseReporting();
}

IFeatureConfiguration::Entries FeatureConfigurationBase::GetEntries() const {
    return _route->Resolve(GetStoredEntries());
}

IFeatureConfiguration::Entries FeatureConfigurationBase::GetStoredEntries() const {
    Entries entries;
    for (const auto& [eventId, entry] : _entries) {
        entries.push_back(entry);
    }
    return entries;
}

std::vector<std::string> FeatureConfigurationBase::EventIds() const {
    std::vector<std::string> eventIds;
    for (const auto& [eventId, entry] : _entries) {
        eventIds.push_back(eventId);
    }
    return eventIds;
}

Ref<IFeatureConfigurationEntry> FeatureConfigurationBase::CreateEntry(FeatureConfigurationEntryData entry) const {
    entry.FeatureKey = Key();
    return MakeEntry(std::move(entry));
}

void FeatureConfigurationBase::Store(FeatureConfigurationEntryData entry) {
    // Copied first, because the right side of the assignment is evaluated before the left and
    // moves the entry away.
    auto eventId = entry.EventId;
    _entries[std::move(eventId)] = CreateEntry(std::move(entry));
}

void FeatureConfigurationBase::ApplyConfiguration(FeatureConfigurationEntryData entry) {
    const auto stored = _entries.find(entry.EventId);
    // Only more of the same run is merged; two absent run ids count as the same. Times, placements
    // and the rest come from the new entry in either case.
    if (stored != _entries.end() && stored->second->RunId == entry.RunId && stored->second->Data && entry.Data) {
        entry.Data = Merge(stored->second->Data, std::move(entry.Data));
    }
    Store(std::move(entry));
    NotifyChanged();
}

void FeatureConfigurationBase::ClearData(std::string_view eventId) {
    if (_entries.erase(eventId) > 0) {
        NotifyChanged();
    }
}

void FeatureConfigurationBase::ClearData() {
    if (!_entries.empty()) {
        _entries.clear();
        NotifyChanged();
    }
}

std::string FeatureConfigurationBase::Serialize() const {
    Envelope envelope;
    for (const auto& [eventId, entry] : _entries) {
        // The values stand in the order of SavedEntry's members. The written data is parsed again
        // so that it is nested as JSON and not as a string.
        envelope.Entries.push_back({entry->FeatureKey, Json::Parse(_type.Write(entry->Data.get())), entry->EventId,
                                    entry->RunId, entry->StartTimeSec, entry->EndTimeSec, entry->Placements,
                                    entry->Triggers, entry->Cooldown});
    }
    return Json::Write(envelope);
}

void FeatureConfigurationBase::Restore(const JsonValue& saved) {
    _entries.clear();
    if (!saved.is_object()) {
        return;
    }
    // Without the marker the whole object is the data of the default event.
    if (!saved.as_object().contains(EnvelopeMarker)) {
        if (auto data = ReadData(saved); IsValidData(data)) {
            Store({.Data = std::move(data)});
        }
        return;
    }
    for (auto& each : Json::FromValue<Envelope>(saved).Entries) {
        FeatureConfigurationEntryData entry{.Data = ReadData(each.Data),
                                            .EventId = each.EventId.value_or(FeatureEventIds::Default),
                                            .RunId = std::move(each.RunId),
                                            .StartTimeSec = each.StartTimeSec,
                                            .EndTimeSec = each.EndTimeSec,
                                            .Placements = std::move(each.Placements),
                                            .Triggers = std::move(each.Triggers),
                                            .Cooldown = each.Cooldown};
        // An entry that fails is dropped and the others still load: one called e1 without a start
        // time goes, the default without one stays.
        if (IsValidData(entry.Data) && !entry.EventId.empty() && entry.HasValidStartTime()) {
            Store(std::move(entry));
        }
    }
}

}  // namespace Kavo::Core
