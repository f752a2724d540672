/*
 * Declares the source of a round's background colours, with the asset's data types. The asset is a
 * list of entries, each pairing a mode with its colours; the provider loads it through the asset
 * loader and searches it by mode.
 */
#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Features::RoundModes {

struct RoundModeBackgroundColorsEntry {
    int ModeId = 0;
    std::vector<Colour> Colors;
};
// The described names cover both fields; a new one has to be added here as well.
BOOST_DESCRIBE_STRUCT(RoundModeBackgroundColorsEntry, (), (ModeId, Colors))

struct RoundModeBackgroundColorsConfig {
    std::vector<RoundModeBackgroundColorsEntry> Entries;
};
BOOST_DESCRIBE_STRUCT(RoundModeBackgroundColorsConfig, (), (Entries))

// The background colours of the popups of a round.
class IRoundModeBackgroundColorsProvider {
public:
    virtual ~IRoundModeBackgroundColorsProvider() = default;
    // A mode without colours of its own has those of mode 1.
    virtual Task<std::vector<Colour>> GetBackgroundColorsDataAsync(int modeId, CancellationToken token) = 0;
};

class RoundModeBackgroundColorsProvider final : public Object, public IRoundModeBackgroundColorsProvider {
public:
    // The mode whose entry stands in for missing ones.
    static constexpr int DefaultModeId = 1;

    explicit RoundModeBackgroundColorsProvider(Ref<IAssetLoader> assets) : _assets(std::move(assets)) {}
    Task<std::vector<Colour>> GetBackgroundColorsDataAsync(int modeId, CancellationToken token) override;

private:
    Ref<IAssetLoader> _assets;
    // Null until the first successful load.
    Ref<const RoundModeBackgroundColorsConfig> _config;
};

}  // namespace Kavo::Features::RoundModes
