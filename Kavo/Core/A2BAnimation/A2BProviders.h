#pragma once

#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/A2BAnimation/Flying2DObject.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"

// Providers of flight presets and flying items by name. An unknown name throws an AssetError that lists the known ones.
namespace Kavo::Core {

class IA2BPresetProvider {
public:
    virtual ~IA2BPresetProvider() = default;
    // Takes the ids in PresetIds, and those of all other presets.
    virtual Ref<const A2BPreset> GetPresetById(const std::string& id) const = 0;
};

class IA2BFlyingPrefabProvider {
public:
    virtual ~IA2BFlyingPrefabProvider() = default;
    virtual Template<Flying2DObject> GetFlying2DPrefab(const std::string& id) const = 0;
    // A reward's item has the name of its SkuId, like "Coins".
    virtual Template<Flying3DObject> GetFlying3DPrefab(const std::string& id) const = 0;
};

// Keeps loaded assets in memory, because they are asked for again in the middle of a round.
using KeptAssets = std::set<Ref<const void>>;

// Loads the presets in Settings/Flights/.
class A2BPresetProvider final : public Object, public IA2BPresetProvider {
public:
    Ref<const A2BPreset> GetPresetById(const std::string& id) const override;

private:
    mutable KeptAssets _kept;
};

// Loads the items in Flying/2D/ and Flying/3D/.
class A2BFlyingPrefabProvider final : public Object, public IA2BFlyingPrefabProvider {
public:
    Template<Flying2DObject> GetFlying2DPrefab(const std::string& id) const override;
    Template<Flying3DObject> GetFlying3DPrefab(const std::string& id) const override;

private:
    mutable KeptAssets _kept;
};

}  // namespace Kavo::Core
