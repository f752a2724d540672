/*
 * Keeps one map of run ids by event id for each feature state in the key-value storage. Both
 * methods read the map anew, so there is no cached copy to keep in step.
 */
#include "Kavo/Core/FeatureManager/FeatureRuns.h"

namespace Kavo::Core {

static const ClassLogger Log("FeatureRuns");

// An event may come under a new id each time, so only the newest ids are kept.
static constexpr std::size_t MaxEvents = 30;

namespace {

using Runs = OrderedMap<std::string, std::string>;  // by event id

std::string KeyOf(const IFeatureState& state) {
    return state.StorageKey() + ".runs";
}

// Unreadable content counts as no runs, and the next Set that changes something replaces it.
Runs Read(IKeyValueStorage& storage, const std::string& key) {
    try {
        return storage.TryGet<Runs>(key).value_or(Runs());
    } catch (const JsonError&) {
        Log->Warn("'" + key + "' can't be read", std::current_exception());
        return {};
    }
}

}  // namespace

FeatureRuns::RunId FeatureRuns::Find(const IFeatureState& state, const std::string& eventId) const {
    const auto runs = Read(*_storage, KeyOf(state));
    const auto run = runs.find(eventId);
    return run == runs.end() ? std::nullopt : RunId(run->second);
}

void FeatureRuns::Set(const IFeatureState& state, const std::string& eventId, const RunId& runId) {
    if (Find(state, eventId) == runId) {
        return;
    }
    auto runs = Read(*_storage, KeyOf(state));
    // Erased first so that a changed run moves its event to the end, among the newest.
    runs.erase(eventId);
    if (runId) {
        runs[eventId] = *runId;
    }
    // A call adds at most one event, so dropping one suffices: 31 become 30.
    if (runs.size() > MaxEvents) {
        runs.erase(runs.begin());
    }
    _storage->Set(KeyOf(state), runs);
}

}  // namespace Kavo::Core
