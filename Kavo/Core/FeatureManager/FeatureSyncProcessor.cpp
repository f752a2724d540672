/*
 * Builds the request that tells the server which events the game knows, and turns the answer into
 * changes of configurations, states and stored hashes. A request names the hashes of an event's
 * configuration and state where the game has them, so that the server can leave out what is
 * unchanged. ApplyAsync works out for each feature which of the asked events are missing from the
 * answer and passes them on as ended. ApplyFeatureAsync then takes over configurations first and
 * states second, clears the ended events last, and saves if anything changed.
 */
#include "Kavo/Core/FeatureManager/FeatureSyncProcessor.h"

namespace Kavo::Core {

static const ClassLogger Log("FeatureSyncProcessor");

namespace {

// A linear search; null means that the configuration holds no entry for the event. The returned
// reference keeps the entry alive after the local list is gone.
Ref<IFeatureConfigurationEntry> StoredEntry(const IFeatureConfiguration& configuration, const std::string& eventId) {
    const auto entries = configuration.GetStoredEntries();
    const auto entry = std::ranges::find(entries, eventId, [](const auto& each) { return each->EventId; });
    return entry == entries.end() ? nullptr : *entry;
}

// Makes an entry of the server's event. Times, placements, triggers and the cooldown come from the fallback if the
// answer leaves them out.
FeatureConfigurationEntryData MakeEntry(const EventResponse& event, Ref<const void> data,
                                        const FeatureConfigurationEntryData& fallback = {}) {
    // Zero and negative times count as left out. A start of 0 with a fallback of 500 gives 500;
    // without a fallback it gives no time at all.
    auto timeOr = [](std::optional<std::int64_t> time, std::optional<std::int64_t> other) {
        return time.value_or(0) > 0 ? time : other;
    };
    // The run has no fallback: it is what later answers are compared with, so an old run id must
    // not slip into the new entry.
    return {.Data = std::move(data),
            .EventId = event.EventId,
            .RunId = event.RunId,
            .StartTimeSec = timeOr(event.StartTimeSec, fallback.StartTimeSec),
            .EndTimeSec = timeOr(event.EndTimeSec, fallback.EndTimeSec),
            .Placements = event.Placements ? event.Placements : fallback.Placements,
            .Triggers = event.Triggers ? event.Triggers : fallback.Triggers,
            .Cooldown = event.Cooldown ? event.Cooldown : fallback.Cooldown};
}

}  // namespace

FeatureSyncProcessor::FeatureSyncProcessor(const std::vector<Ref<IFeatureConfiguration>>& configurations,
                                           std::vector<Ref<IFeatureState>> states,
                                           const std::vector<Ref<IFeatureEventRequestParametersProvider>>& parameters,
                                           Ref<RemoteFeatureStates> remoteStates,
                                           Ref<IFeatureRoomProgressProvider> room, Ref<FeatureConfigurationStore> store,
                                           Ref<FeatureRuns> runs, Ref<IFeatureStateTechAnalyticsReporter> analytics)
    : _states(std::move(states)),
      _remoteStates(std::move(remoteStates)),
      _room(std::move(room)),
      _store(std::move(store)),
      _runs(std::move(runs)),
      _analytics(std::move(analytics)) {
    // A second emplace with the same key changes nothing and returns false, so a duplicate would
    // otherwise be dropped without a word.
    for (const auto& configuration : configurations) {
        if (!_configurations.emplace(configuration->Key(), configuration).second) {
            throw ArgumentError("configurations",
                                "Two configurations belong to the feature '" + configuration->Key() + "'.");
        }
    }
    for (const auto& provider : parameters) {
        if (!_parameters.emplace(provider->FeatureKey(), provider).second) {
            throw ArgumentError("parameters", "Two providers belong to the feature '" + provider->FeatureKey() + "'.");
        }
    }
}

// Null if the feature has no configuration. Callers have to check, because such a feature can
// still have states to sync.
Ref<IFeatureConfiguration> FeatureSyncProcessor::Find(const std::string& featureKey) const {
    const auto configuration = _configurations.find(featureKey);
    return configuration == _configurations.end() ? nullptr : configuration->second;
}

std::optional<std::string> FeatureSyncProcessor::ConfigHashOf(const std::string& featureKey,
                                                              const std::string& eventId) const {
    const auto configuration = Find(featureKey);
    const auto& hashes = _store->ConfigHashes();
    const auto hash = hashes.find(FeatureEntryHash::Create(featureKey, eventId));
    // If the game has lost the event, the request names no hash, so that the server sends the event again.
    return configuration && StoredEntry(*configuration, eventId) && hash != hashes.end() ? std::optional(hash->second)
                                                                                         : std::nullopt;
}

// Joins the event ids from three sources, since each may know events that the others don't: the
// remote states, the stored hashes and the configuration. The set drops duplicates.
GetFeaturesStateRequest FeatureSyncProcessor::BuildRequest(const OrderedSet<std::string>& featureKeys) const {
    FeatureEvents events;
    for (const auto& featureKey : featureKeys) {
        // This creates the feature's item even if no event is found below, so the feature is still
        // part of the request.
        auto& eventIds = events[featureKey];
        for (auto& eventId : _remoteStates->EventIds(featureKey)) {
            eventIds.insert(std::move(eventId));
        }
        // The keys have the form feature, colon, event. The colon belongs to the prefix, so "pass"
        // finds "pass:7" and takes "7" from it, but doesn't find "pass2:7".
        for (const auto& [entryHash, configHash] : _store->ConfigHashes()) {
            if (entryHash.starts_with(featureKey + ":")) {
                eventIds.insert(entryHash.substr(featureKey.size() + 1));
            }
        }
        if (const auto configuration = Find(featureKey)) {
            for (auto& eventId : configuration->EventIds()) {
                eventIds.insert(std::move(eventId));
            }
        }
    }
    auto request = BuildEventsRequest(events);
    // A feature without known events is sent with no list instead of an empty one. ApplyAsync
    // reads that as nothing asked for, so no event of it can end.
    for (auto& feature : request.Features) {
        if (feature.Events->empty()) {
            feature.Events.reset();
        }
    }
    return request;
}

GetFeaturesStateRequest FeatureSyncProcessor::BuildEventsRequest(const FeatureEvents& events) const {
    GetFeaturesStateRequest request{.AvailabilityContext = {_room->CurrentRoomNumber()}};
    for (const auto& [featureKey, eventIds] : events) {
        request.Features.push_back(BuildFeatureRequest(featureKey, eventIds));
    }
    return request;
}

FeatureRequest FeatureSyncProcessor::BuildFeatureRequest(const std::string& featureKey,
                                                         const OrderedSet<std::string>& eventIds) const {
    FeatureRequest request{featureKey, std::vector<EventRequest>()};
    const auto provider = _parameters.find(featureKey);
    for (const auto& eventId : eventIds) {
        // The state's hash is read before the event is reported as asked. OnAsked makes building a
        // request more than a plain read, although the method is const, so build one only in order
        // to send it.
        auto& event = request.Events->emplace_back(eventId, ConfigHashOf(featureKey, eventId),
                                                   _remoteStates->GetStateHash(featureKey, eventId));
        _remoteStates->OnAsked(featureKey, eventId);
        if (provider != _parameters.end()) {
            // Empty parameters leave the field unset.
            if (auto parameters = provider->second->GetEventRequestParameters(eventId); !parameters.empty()) {
                event.Parameters = std::move(parameters);
            }
        }
    }
    return request;
}

// Both messages are taken by value, because the coroutine suspends and must not depend on objects
// of the caller. The request is needed to tell an event that has ended from one that nobody asked
// for.
Task<> FeatureSyncProcessor::ApplyAsync(GetFeaturesStateResponse response, GetFeaturesStateRequest request,
                                        CancellationToken token) {
    // Holds a failure until the remaining features have had their turn. If several fail, the last
    // one is thrown.
    std::exception_ptr error;
    // This is only reported. A feature that can't be read isn't visited by the loop below, so none
    // of its events can end by mistake.
    if (!response.Features.Odd.empty()) {
        ErrorHandler::Report(Errors::FeatureConfig::Apply::FailedWarning,
                             "The server's answer has features that can't be read");
    }
    for (auto& feature : response.Features) {
        const auto asked = std::ranges::find(request.Features, feature.FeatureKey, &FeatureRequest::FeatureKey);
        if (asked == request.Features.end()) {
            continue;
        }
        // Starts with everything asked for and takes away what the answer accounts for. If 1, 2
        // and 3 were asked for, the answer has 1 and there is an error for 2, only 3 has ended.
        OrderedSet<std::string> ended;
        for (const auto& event : asked->Events.value_or(std::vector<EventRequest>())) {
            ended.insert(event.EventId);
        }
        for (const auto& event : feature.Events) {
            ended.erase(event.EventId);
        }
        for (const auto& error : response.Errors) {
            if (error.FeatureKey != feature.FeatureKey) {
                continue;
            }
            // An error without an event id concerns the whole feature, so the absence of its
            // events proves nothing.
            if (error.EventId.value_or("").empty()) {
                ended.clear();
            } else {
                ended.erase(*error.EventId);
            }
        }
        // A copy, because the feature is moved away before its key is used for the last time.
        const auto featureKey = feature.FeatureKey;
        // An unreadable event could be any of the missing ones, so none of them may be cleared.
        if (!feature.Events.Odd.empty()) {
            ErrorHandler::Report(Errors::FeatureConfig::Apply::FailedWarning,
                                 "The server's answer for '" + featureKey + "' has events that can't be read");
            ended.clear();
        }
        // Settled keeps a failure as a result instead of throwing it here, so that the commit
        // below happens in that case, too.
        const auto applied = co_await Settled(ApplyFeatureAsync(std::move(feature), std::move(ended), token));
        try {
            _remoteStates->Commit(featureKey);
            applied.Rethrow();
        } catch (...) {
            // The other features still get their part of the answer.
            error = std::current_exception();
        }
        // Unlike a failure, a cancellation stops the loop at once.
        token.ThrowIfCancelled();
    }
    if (error) {
        std::rethrow_exception(error);
    }
}

Task<> FeatureSyncProcessor::ApplyFeatureAsync(FeatureResponse feature, OrderedSet<std::string> ended,
                                               CancellationToken token) {
    const auto configuration = Find(feature.FeatureKey);
    bool hasChanged = false;
    NewHashes hashes;
    if (configuration) {
        // The operator |= has no short circuit, so Store runs for every event even after one has
        // reported a change.
        for (const auto& event : feature.Events) {
            hasChanged |= Store(*configuration, event, hashes, ended);
        }
    }
    // States must follow the configurations. Store compares the event's state hash with the old
    // one and may remove the state of an earlier run; done the other way round, it could take away
    // the state that has just arrived.
    for (const auto& event : feature.Events) {
        // A state that isn't accepted has the same effect as refused data: no event of the feature
        // is cleared this time.
        if (event.State &&
            !_remoteStates->TryUpdate(feature.FeatureKey, event.EventId, *event.State, event.StateHash)) {
            ended.clear();
        }
    }
    for (const auto& eventId : ended) {
        hasChanged |= Clear(feature.FeatureKey, eventId);
    }
    // No hash is lost here, as Store notes one only when it returns true.
    if (!hasChanged) {
        co_return;
    }

    // The states are stored before the wait for the file, because the store may bring them anew meanwhile.
    _remoteStates->Commit(feature.FeatureKey);
    // The configuration can't be null at this point, because both Store and Clear report a change
    // only if there is one.
    const auto written = co_await Settled(_store->WriteAsync(configuration, token));
    if (!written.IsCompleted()) {
        // A cancelled write leaves here and isn't reported as a failure.
        token.ThrowIfCancelled();
        ErrorHandler::Report(Errors::FeatureConfig::Apply::FailedWarning,
                             "Failed to persist remote configuration for '" + feature.FeatureKey + "'",
                             written.Error());
        _analytics->ReportApplyFailed(feature.FeatureKey, ErrorTypeOf(written.Error()), Describe(written.Error()));
        co_return;
    }
    // Until now requests have named the old hashes, so after a failed write the server sends the
    // data again. There is one update report for each event with new data; an event that only
    // moved to another run has no item here.
    for (const auto& [entryHash, configHash] : hashes) {
        _store->SetHash(entryHash, configHash);
        _analytics->ReportUpdate(feature.FeatureKey);
    }
}

// Whether this is a default event of which the server never spoke: that one is the game's own.
bool FeatureSyncProcessor::IsOwnDefault(const std::string& featureKey, const std::string& eventId) const {
    // A stored hash is the trace of the server having sent a configuration for the event. Without
    // one, a default event's entry is neither cleared nor treated as one of another run.
    return FeatureEventIds::IsDefault(eventId) &&
           !_store->ConfigHashes().contains(FeatureEntryHash::Create(featureKey, eventId));
}

// The feature's states that are about another run than the server's event. FeatureRuns knows the run of a state;
// without that, it counts as the run of the stored entry. That entry may be older, as the player can have begun the new
// run on another device.
FeatureSyncProcessor::States FeatureSyncProcessor::StatesOfOtherRuns(const std::string& featureKey,
                                                                     const EventResponse& event,
                                                                     bool isEntryOfOther) const {
    States states;
    // An answer with neither a run nor a configuration says nothing about runs, so no state is
    // reset for it.
    if (event.RunId || event.Configuration) {
        std::ranges::copy_if(_states, std::back_inserter(states), [&](const Ref<IFeatureState>& state) {
            // If a state is noted for run "8" and the event is of run "8", the state is kept even
            // if the stored entry is still of run "7". If nothing is noted for the state, that
            // entry decides and the state is included.
            const auto run = state->FeatureKey() == featureKey ? _runs->Find(*state, event.EventId) : std::nullopt;
            return state->FeatureKey() == featureKey && (run ? run != event.RunId : isEntryOfOther);
        });
    }
    return states;
}

// Takes over an event of the answer. Returns whether there is something new to save. If the event's data is refused, no
// event of the feature counts as ended.
bool FeatureSyncProcessor::Store(IFeatureConfiguration& configuration, const EventResponse& event, NewHashes& hashes,
                                 OrderedSet<std::string>& ended) {
    // There are three ways through: without a configuration only the run can be new, with a known
    // hash and the same run there is nothing to do, and otherwise the data is read and checked.
    const auto stored = StoredEntry(configuration, event.EventId);
    const auto isEntryOfOther = (event.RunId || event.Configuration) && stored && stored->RunId != event.RunId &&
                                !IsOwnDefault(configuration.Key(), event.EventId);
    const auto ofOtherRuns = StatesOfOtherRuns(configuration.Key(), event, isEntryOfOther);
    const auto hasRunChanged = isEntryOfOther || !ofOtherRuns.empty();
    if (!event.Configuration) {
        // Without a stored entry there is no data that the new run could carry on with.
        if (!hasRunChanged || !stored) {
            return false;
        }
        PrepareStates(configuration.Key(), event, ofOtherRuns);
        // The old data moves to the new run. With a stored start of 100 and an answer for run "8"
        // without times, the entry gets run "8" and keeps 100. The hash stays, since the data is
        // the same.
        configuration.ApplyConfiguration(MakeEntry(event, stored->Data, *stored));
        return true;
    }
    // A new run needs a new entry even if the data is the same, so the hash counts only while the
    // run stays. A lost event has no hash here and is stored again.
    if (!hasRunChanged && event.ConfigHash && event.ConfigHash == ConfigHashOf(configuration.Key(), event.EventId)) {
        return false;
    }
    if (!TryStoreData(configuration, event, ofOtherRuns)) {
        ended.clear();
        return false;
    }
    // A missing hash is noted as well, so that the old one doesn't go on standing for the new
    // data.
    hashes[FeatureEntryHash::Create(configuration.Key(), event.EventId)] = event.ConfigHash;
    return true;
}

// If the data is refused, the old event stays with its hash, so that the server sends the new one again.
bool FeatureSyncProcessor::TryStoreData(IFeatureConfiguration& configuration, const EventResponse& event,
                                        const States& ofOtherRuns) {
    const auto key = configuration.Key();
    const auto where = "'" + key + "' eventId '" + event.EventId + "'";
    // Reports the problem to both the error handler and the analytics, and returns false so that a
    // caller can return its result directly.
    auto refuse = [&](Error error, const char* type, const std::string& problem) {
        ErrorHandler::Report(error, "Rejected remote configuration for " + where + ": " + problem);
        _analytics->ReportApplyFailed(key, type, "eventId '" + event.EventId + "': " + problem);
        return false;
    };
    try {
        auto data = configuration.ReadData(*event.Configuration);
        if (!configuration.IsValidData(data)) {
            return refuse(Errors::FeatureConfig::Apply::ValidationFailedWarning, "validation_failed",
                          "deserialized data failed validation.");
        }
        // No fallback is given: new data has to bring its own start time, and 0 counts as none.
        auto entry = MakeEntry(event, std::move(data));
        if (!entry.HasValidStartTime()) {
            return refuse(Errors::FeatureConfig::Apply::MissingStartTimeWarning, "missing_start_time",
                          "missing StartTimeSec.");
        }
        // Both checks come before this line, as it resets states. A refused event must leave the
        // player's progress alone.
        PrepareStates(key, event, ofOtherRuns);
        configuration.ApplyConfiguration(std::move(entry));
        return true;
    } catch (...) {
        // An exception ends only this event; the caller goes on with the next one.
        const auto error = std::current_exception();
        ErrorHandler::Report(Errors::FeatureConfig::Apply::FailedWarning,
                             "Failed to apply remote configuration for " + where, error);
        _analytics->ReportApplyFailed(key, ErrorTypeOf(error), "eventId '" + event.EventId + "': " + Describe(error));
        return false;
    }
}

// Resets the states of other runs, and notes that all states of the feature are about this run from now on.
void FeatureSyncProcessor::PrepareStates(const std::string& featureKey, const EventResponse& event,
                                         const States& ofOtherRuns) {
    // A state that the server leaves out as unchanged is that of the new run, too.
    const auto isUnchanged =
        event.StateHash && event.StateHash == _remoteStates->GetStateHash(featureKey, event.EventId);
    // If the request named state hash "x" and the answer has "x" again, the remote state stays.
    // With any other hash, or none, it is removed, and a state in the answer is taken over later.
    if (!ofOtherRuns.empty() && !isUnchanged) {
        _remoteStates->Remove(featureKey, event.EventId);
    }
    // The game's own states are reset even if the remote one stays.
    for (const auto& state : ofOtherRuns) {
        state->ChangeOwnData([&] { state->ResetEvent(event.EventId); });
    }
    // This covers the states that needed no reset, too, so that the next comparison needn't rely
    // on the stored entry. The list of other runs must be complete before, as it is drawn from
    // these notes.
    for (const auto& state : _states) {
        if (state->FeatureKey() == featureKey) {
            _runs->Set(*state, event.EventId, event.RunId);
        }
    }
}

// Clears an event that has ended. Returns whether there is something new to save.
bool FeatureSyncProcessor::Clear(const std::string& featureKey, const std::string& eventId) {
    const auto entryHash = FeatureEntryHash::Create(featureKey, eventId);
    bool hasChanged = false;
    // This has to be asked before the hash is dropped below, because without its hash a default
    // event of the server would look like the game's own.
    if (!IsOwnDefault(featureKey, eventId)) {
        Log->Info("Feature '" + featureKey + "' event '" + eventId + "' has ended; clearing its data.");
        if (const auto configuration = Find(featureKey)) {
            // The end of the event's launch may have taken the event from memory already, but not from the file.
            hasChanged = StoredEntry(*configuration, eventId) || _store->ConfigHashes().contains(entryHash);
            // Whether there is something to save is settled before this call, since it takes away
            // the entry that the check looks for.
            configuration->ClearData(eventId);
        }
    }
    // These go even without a configuration, so that the next request doesn't name the event
    // because of them.
    _store->SetHash(entryHash, std::nullopt);
    _remoteStates->Remove(featureKey, eventId);
    return hasChanged;
}

}  // namespace Kavo::Core
