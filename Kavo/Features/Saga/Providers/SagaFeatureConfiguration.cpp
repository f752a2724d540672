/*
 * Works out which islands' items to ask the server for, and turns down configurations with
 * repeated ids. The request combines the active map with the stored progress. It reads that from
 * SagaFeatureState and not from SagaProgressionModel, which itself depends on this class.
 */
#include "Kavo/Features/Saga/Providers/SagaFeatureConfiguration.h"

#include "Kavo/Features/Saga/Commands/SagaProgressionMigration.h"
#include "Kavo/Features/Saga/Converters/SagaDataConverter.h"

namespace Kavo::Features::Saga {

static constexpr auto SceneIdsParameterName = "sceneIds";

namespace {

// insert() reports false for an id that is already in the set, so for a, b, a the third one ends
// the search with true. An empty list gives false.
template <class T>
bool HasTwice(const std::vector<T>& list, std::string T::* id) {
    std::set<std::string_view> ids;
    return !std::ranges::all_of(list, [&](const T& each) { return ids.insert(each.*id).second; });
}

}  // namespace

OrderedMap<std::string, JsonValue> SagaFeatureConfiguration::GetEventRequestParameters(
    const std::string& eventId) const {
    if (!FeatureEventIds::IsDefault(eventId)) {
        return {};
    }
    return {{SceneIdsParameterName, Json::ToValue(GetRequestedSceneIds())}};
}

std::vector<std::string> SagaFeatureConfiguration::GetRequestedSceneIds() const {
    const auto entry = GetActiveEntry();
    // Without a map the request still carries the parameter, with an empty list.
    if (!entry || !entry->Data) {
        return {};
    }
    const auto saved = _state->Data();
    const auto current = SagaProgressionMigration::ResolveSceneId(saved ? saved->CurrentSceneId : "");
    std::vector<std::string> ids;
    for (const auto& scene : SagaDataConverter::InMapOrder(entry->Data->Map)) {
        ids.push_back(scene.SceneId);
    }
    // A player without a stored island starts at the first one of the map.
    const auto first = current.empty() ? ids.begin() : std::ranges::find(ids, current);
    // An island that isn't on the map is asked for alone, as it has no next one.
    if (first == ids.end() && !current.empty()) {
        return {current};
    }
    // On a map of A, B, C, a player on B gets B and C, one on C gets just C, and a new one A and
    // B. An empty map gives an empty list.
    return {first, first + std::min<std::ptrdiff_t>(2, ids.end() - first)};
}

bool SagaFeatureConfiguration::IsValid(const SagaConfigurationResponse& data) const {
    // Item ids are compared within one island, so two islands may use the same one.
    return !HasTwice(data.Map, &SagaMapEntryDataModel::SceneId) &&
           !HasTwice(data.Scenes, &SagaSceneDataModel::SceneId) &&
           std::ranges::none_of(data.Scenes,
                                [](const auto& scene) { return HasTwice(scene.Items, &SagaItemDataModel::ItemId); });
}

}  // namespace Kavo::Features::Saga
