#pragma once

#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/A2BAnimation/Flying2DObject.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"

// How things fly, and what flies, by name. An unknown name throws an AssetError that lists the known ones.
namespace Kavo::Core {

class IA2BPresetProvider {
public:
    virtual ~IA2BPresetProvider() = default;
    // Those of PresetIds, and more.
    virtual Ref<const A2BPreset> GetPresetById(const std::string& id) const = 0;
};

class IA2BFlyingPrefabProvider {
public:
    virtual ~IA2BFlyingPrefabProvider() = default;
    virtual Template<Flying2DObject> GetFlying2DPrefab(const std::string& id) const = 0;
    // Rewards go by the names of their SkuId, like "Coins".
    virtual Template<Flying3DObject> GetFlying3DPrefab(const std::string& id) const = 0;
};

// What was asked for once is asked for again, in the middle of a round.
using KeptAssets = std::set<Ref<const void>>;

// The files of Settings/Flights/.
class A2BPresetProvider final : public Object, public IA2BPresetProvider {
public:
    Ref<const A2BPreset> GetPresetById(const std::string& id) const override;

private:
    mutable KeptAssets _kept;
};

// The files of Flying/2D/ and Flying/3D/.
class A2BFlyingPrefabProvider final : public Object, public IA2BFlyingPrefabProvider {
public:
    Template<Flying2DObject> GetFlying2DPrefab(const std::string& id) const override;
    Template<Flying3DObject> GetFlying3DPrefab(const std::string& id) const override;

private:
    mutable KeptAssets _kept;
};

}  // namespace Kavo::Core
