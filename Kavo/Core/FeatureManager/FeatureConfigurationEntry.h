#pragma once

namespace Kavo::Core {

namespace FeatureEventIds {

// The id for what the server doesn't split into events, and for what the game applies itself.
inline constexpr auto Default = "default";

inline bool IsDefault(std::string_view eventId) {
    return eventId == Default;
}

}  // namespace FeatureEventIds

// One event of a feature: what it is about, when it runs, where and when it may be shown. Times are unix seconds by the
// server's clock; one that is absent or not above 0 is unset.
struct FeatureConfigurationEntryData {
    std::string FeatureKey;
    // The content of the event, whose type depends on the feature. FeatureConfigurationEntry has the same object with
    // its type.
    Ref<const void> Data;
    std::string EventId = FeatureEventIds::Default;
    // An event may come back; each time is another run.
    std::optional<std::string> RunId;
    std::optional<std::int64_t> StartTimeSec;
    std::optional<std::int64_t> EndTimeSec;
    // Wire keys of FeaturePlacement and FeatureTrigger.
    std::optional<std::vector<std::string>> Placements;
    std::optional<std::vector<std::string>> Triggers;
    // How many triggers the event lets pass after it was shown.
    std::optional<std::int32_t> Cooldown;

    // Whether it has data and is not over.
    bool IsActive() const { return Data && !IsExpired(); }
    bool IsExpired() const;
    bool IsUpcoming() const;
    bool IsRunning() const { return IsActive() && !IsUpcoming(); }
    // All events but the default one need a start time.
    bool HasValidStartTime() const;

    // The id of the countdown to the event's end, which the timer service has while the event runs.
    std::string CountdownTimerId() const;
};

// What is stored never changes: a change brings a new entry.
using IFeatureConfigurationEntry = const FeatureConfigurationEntryData;

template <class TData>
struct FeatureConfigurationEntry : FeatureConfigurationEntryData {
    explicit FeatureConfigurationEntry(FeatureConfigurationEntryData entry)
        : FeatureConfigurationEntryData(std::move(entry)),
          Data(std::static_pointer_cast<const TData>(FeatureConfigurationEntryData::Data)) {}

    // The same object as FeatureConfigurationEntryData::Data, with its type.
    Ref<const TData> Data;
};

// "daily_quests:e1", under which everybody keeps what belongs to one event of one feature.
namespace FeatureEntryHash {
std::string Create(std::string_view featureKey, std::string_view eventId);
}

}  // namespace Kavo::Core
