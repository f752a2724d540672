#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Features/SkuSystem/Views/SkuMultiplierView.h"

namespace Kavo::Features::SkuSystem {

// How the multiplier badges of each round mode look.
struct SkuMultiplierColorsConfig {
    static constexpr auto Key = "Settings/SkuMultiplierColors";

    struct ModeColors : SkuMultiplierColorsData {
        int ModeId = 0;
    };
    std::vector<ModeColors> Entries;
};
BOOST_DESCRIBE_STRUCT(SkuMultiplierColorsConfig::ModeColors, (SkuMultiplierColorsData), (ModeId))
BOOST_DESCRIBE_STRUCT(SkuMultiplierColorsConfig, (), (Entries))

class ISkuMultiplierColorsProvider {
public:
    virtual ~ISkuMultiplierColorsProvider() = default;
    // A mode without colours of its own gets those of the second mode.
    virtual Task<SkuMultiplierColorsData> GetMultiplierColorsDataAsync(int modeId, CancellationToken token) = 0;
};

class SkuMultiplierColorsProvider final : public Object, public ISkuMultiplierColorsProvider {
public:
    explicit SkuMultiplierColorsProvider(Ref<IAssetLoader> assets) : _assets(std::move(assets)) {}

    Task<SkuMultiplierColorsData> GetMultiplierColorsDataAsync(int modeId, CancellationToken token) override;

private:
    Ref<IAssetLoader> _assets;
    Ref<const SkuMultiplierColorsConfig> _config;
};

}  // namespace Kavo::Features::SkuSystem
