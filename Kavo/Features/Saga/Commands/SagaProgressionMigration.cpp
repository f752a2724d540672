/*
 * Renames old ids of islands and items in stored progress, and fills in what the player must have
 * done before reaching the current island. TryApply first replaces ids, then filters items against
 * the map, and only if an id was replaced does it complete the earlier islands. No present id
 * appears among the old names, so progress that has been converted and saved isn't converted
 * again.
 */
#include "Kavo/Features/Saga/Commands/SagaProgressionMigration.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaProgressionMigration");

namespace {

constexpr std::string_view Intro = "SagaScene_001_IntroScene";
constexpr std::string_view Resort = "SagaScene_002_CommunityResort";
constexpr std::string_view Beach = "SagaScene_100_A_TamboBeach";
constexpr std::string_view Park = "SagaScene_100_B_AmusementPark";

// The order in which MarkRewardsClaimedBeforeCurrent walks the islands. It doesn't depend on the
// map that is passed in.
constexpr std::string_view legacyOrder[] = {Intro, Resort, Beach, Park};

using Names = std::pair<std::string_view, std::string_view>;

// Old name first, present id second. Several old names may lead to one island: "Surfing Bay 4",
// "Tambo Island 5" and "Extra Intro" all become Park.
constexpr Names sceneIds[] = {
    {"Intro", Intro},          {"Community Resort", Resort}, {"Tambo Beach", Beach},      {"Amusement Park", Park},
    {"Tambo Island 1", Intro}, {"Surfing Bay 2", Resort},    {"Amusement Park 3", Beach}, {"Surfing Bay 4", Park},
    {"Tambo Island 5", Park},  {"Surfing Bay 6", Park},      {"TamboBeach 1", Resort},    {"TamboBeach 2", Beach},
    {"Extra Intro", Park},     {"Extra TamboBeach 1", Park},
};

constexpr Names itemIds[] = {
    {"Step_2_ChillingTambo", "Step_2_Ladder"},
    {"Step_4_RollerCoster_Base1", "Step_4_RollerCoaster_Base1"},
    {"Step_5_RollerCoster_Base2", "Step_5_RollerCoaster_Base2"},
    {"Step_6_RollerCoster_Cars", "Step_6_RollerCoaster_Cars"},
};

bool Replace(std::string& id, std::span<const Names> names) {
    const auto known = std::ranges::find(names, id, &Names::first);
    if (known == names.end()) {
        return false;
    }
    id = known->second;
    return true;
}

// Goes through the whole list even after a hit, since |= evaluates its right side each time.
bool ReplaceAll(std::vector<std::string>& ids, std::span<const Names> names) {
    bool hasReplaced = false;
    for (auto& id : ids) {
        hasReplaced |= Replace(id, names);
    }
    return hasReplaced;
}

// The pointer is good only until SceneProgressions grows, as it may when an island is added.
SagaSceneProgressionDto* Find(SagaProgressionDto& progression, std::string_view sceneId) {
    const auto scene = std::ranges::find(progression.SceneProgressions, sceneId, &SagaSceneProgressionDto::Id);
    return scene == progression.SceneProgressions.end() ? nullptr : &*scene;
}

// Gives each island before the current one its full list of items. With A, B, C on the map and C
// current, A and B are filled and C is left alone.
void UnlockScenesBeforeCurrent(SagaProgressionDto& progression, const SagaScenes& scenes) {
    const auto current =
        std::ranges::find(scenes, progression.CurrentSceneId, [](const auto& scene) { return scene->Id; });
    // If the current island isn't on the map, the loop doesn't run at all; otherwise it would
    // finish the whole map.
    for (auto scene = scenes.begin(); current != scenes.end() && scene != current; ++scene) {
        // An island without items in the map would overwrite the stored lists with empty ones.
        if ((*scene)->Items.empty()) {
            continue;
        }
        std::vector<std::string> ids;
        std::ranges::transform((*scene)->Items, std::back_inserter(ids), &SagaItemData::Id);
        auto* known = Find(progression, (*scene)->Id);
        auto& finished =
            known ? *known : progression.SceneProgressions.emplace_back(SagaSceneProgressionDto{(*scene)->Id});
        finished.PurchasedItems = finished.RevealedItemIds = ids;
    }
}

// Marks only islands that have progress. If the player is on Beach, these are Intro and Resort; an
// id outside the legacy order marks nothing.
void MarkRewardsClaimedBeforeCurrent(SagaProgressionDto& progression) {
    const auto* current = std::ranges::find(legacyOrder, progression.CurrentSceneId);
    for (const auto* scene = legacyOrder; current != std::end(legacyOrder) && scene != current; ++scene) {
        if (auto* known = Find(progression, *scene)) {
            known->IsRewardClaimed = true;
        }
    }
}

}  // namespace

std::string SagaProgressionMigration::ResolveSceneId(std::string sceneId) {
    Replace(sceneId, sceneIds);
    return sceneId;
}

void SagaProgressionMigration::KeepKnownItems(SagaSceneProgressionDto& progression, const SagaSceneData& scene) {
    // Without this, an island whose items aren't in the map would lose all its progress, as every
    // id would count as lost.
    if (scene.Items.empty()) {
        return;
    }
    const auto isLost = [&](const std::string& id) {
        return std::ranges::find(scene.Items, id, &SagaItemData::Id) == scene.Items.end();
    };
    std::erase_if(progression.PurchasedItems, isLost);
    std::erase_if(progression.RevealedItemIds, isLost);
}

bool SagaProgressionMigration::TryApply(SagaProgressionDto& progression, const SagaScenes& scenes) {
    Log->Info(Text::Format("Saga migration start: current scene '{0}', scenes on map {1}", progression.CurrentSceneId,
                           scenes.size()));
    bool isApplied = Replace(progression.CurrentSceneId, sceneIds);
    for (auto& each : progression.SceneProgressions) {
        // With || instead of |=, the first hit would keep the following lists from being
        // converted.
        isApplied |= Replace(each.Id, sceneIds);
        isApplied |= ReplaceAll(each.PurchasedItems, itemIds);
        isApplied |= ReplaceAll(each.RevealedItemIds, itemIds);
        const auto scene = std::ranges::find(scenes, each.Id, [](const auto& known) { return known->Id; });
        if (scene != scenes.end()) {
            // Must come after the renaming: "Step_2_ChillingTambo" has to be "Step_2_Ladder" by
            // now, or it would be dropped as unknown. Dropping items doesn't count as applied.
            KeepKnownItems(each, **scene);
        }
    }
    if (isApplied) {
        // Goes first, since it may add progress for islands that had none, and the next call marks
        // only those it finds.
        UnlockScenesBeforeCurrent(progression, scenes);
        MarkRewardsClaimedBeforeCurrent(progression);
    }
    Log->Info(
        Text::Format("Saga migration end: applied={0}, current scene '{1}'", isApplied, progression.CurrentSceneId));
    return isApplied;
}

}  // namespace Kavo::Features::Saga
