/*
 * Loads flight presets and flying items by id from fixed asset folders and keeps each loaded asset
 * alive in its provider.
 */
#include "Kavo/Core/A2BAnimation/A2BProviders.h"

namespace Kavo::Core {

template <class T>
static Ref<const T> LoadFrom(const std::string& folder, const std::string& id, KeptAssets& kept) {
    // Asked first, so that an unknown id gets an error that lists the ids in the folder.
    if (Assets::Contains(folder + id)) {
        auto asset = Assets::Load<T>(folder + id);
        // Holds a reference beyond the caller's; the same pointer twice is stored once.
        kept.insert(asset);
        return asset;
    }
    std::string known;
    for (const auto& key : Assets::KeysWithPrefix(folder)) {
        known += (known.empty() ? "" : ", ") + key.substr(folder.size());
    }
    throw AssetError("There is no '" + id + "' in " + folder + ". Known ids: [" + known + "]");
}

Ref<const A2BPreset> A2BPresetProvider::GetPresetById(const std::string& id) const {
    return LoadFrom<A2BPreset>("Settings/Flights/", id, _kept);
}

Template<Flying2DObject> A2BFlyingPrefabProvider::GetFlying2DPrefab(const std::string& id) const {
    return *LoadFrom<Template<Flying2DObject>>("Flying/2D/", id, _kept);
}

Template<Flying3DObject> A2BFlyingPrefabProvider::GetFlying3DPrefab(const std::string& id) const {
    return *LoadFrom<Template<Flying3DObject>>("Flying/3D/", id, _kept);
}

}  // namespace Kavo::Core
