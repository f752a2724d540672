/*
 * Looks up the multiplier colours of a mode in a config that is loaded at the first call and kept
 * for later ones. A load that gives nothing is tried again at the next call.
 */
#include "Kavo/Features/SkuSystem/Widgets/SkuMultiplierColorsProvider.h"

#include "Kavo/Core/Exceptions/AppException.h"

namespace Kavo::Features::SkuSystem {

Task<SkuMultiplierColorsData> SkuMultiplierColorsProvider::GetMultiplierColorsDataAsync(int modeId,
                                                                                        CancellationToken token) {
    constexpr int defaultModeId = 2;
    if (!_config) {
        _config = co_await _assets->LoadAssetAsync<SkuMultiplierColorsConfig>(SkuMultiplierColorsConfig::Key,
                                                                              std::move(token));
    }
    if (_config) {
        // The order matters: the mode's own entry wins, and mode 2 stands in if there is none.
        for (const auto id : {modeId, defaultModeId}) {
            const auto entry = std::ranges::find(_config->Entries, id, &SkuMultiplierColorsConfig::ModeColors::ModeId);
            if (entry != _config->Entries.end()) {
                co_return *entry;
            }
        }
    }
    throw DataNotFoundException("There are no multiplier colours.");
}

}  // namespace Kavo::Features::SkuSystem
