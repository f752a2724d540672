#pragma once

#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::SkuSystem {

// How the icons of one item fly to its counter. An item without a preset doesn't fly.
struct FlyingSkuSetting {
    Core::SkuId SkuId = Core::SkuId::Unknown;
    Ref<const A2BPreset> Preset;
    int MaxFlyingItems = 10;
    float SpawnDelayMs = 100;
    float SpawnDelayVariation = 0.1f;
    float StartPositionVariationPixels = 50;
};
BOOST_DESCRIBE_STRUCT(FlyingSkuSetting, (),
                      (SkuId, Preset, MaxFlyingItems, SpawnDelayMs, SpawnDelayVariation, StartPositionVariationPixels))

struct FlyingSkuSettings {
    static constexpr auto Key = "Settings/FlyingSkus";

    std::vector<FlyingSkuSetting> Settings;

    // Null for an item that doesn't fly.
    const FlyingSkuSetting* GetSkuSetting(Core::SkuId skuId) const {
        const auto setting = std::ranges::find(Settings, skuId, &FlyingSkuSetting::SkuId);
        return setting == Settings.end() ? nullptr : &*setting;
    }
};
BOOST_DESCRIBE_STRUCT(FlyingSkuSettings, (), (Settings))

// One item of a reward on its way to its counter.
struct FlyingSkuAnimation {
    SkuItemDataModel CollectedSku;
    Vector2 SourcePosition;  // on the canvas where the icons fly, from its middle
    std::string RewardId;    // its pending amounts are confirmed as the icons land
};

class IFlyingSkuCommand {
public:
    virtual ~IFlyingSkuCommand() = default;
    virtual Task<> ExecuteAsync(FlyingSkuAnimation animation, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::SkuSystem
