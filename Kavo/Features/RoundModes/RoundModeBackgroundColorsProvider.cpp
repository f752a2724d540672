/*
 * Finds a mode's background colours in a configuration asset, which is loaded on the first request
 * and then kept for later ones.
 */
#include "Kavo/Features/RoundModes/RoundModeBackgroundColorsProvider.h"

namespace Kavo::Features::RoundModes {

Task<std::vector<Colour>> RoundModeBackgroundColorsProvider::GetBackgroundColorsDataAsync(int modeId,
                                                                                          CancellationToken token) {
    // Only a loaded configuration is kept, so after a failed load the next call tries again.
    if (!_config) {
        _config = co_await _assets->LoadAssetAsync<RoundModeBackgroundColorsConfig>(
            "Kavo/Features/RoundModes/Configs/RoundModeBackgroundColorsConfig.asset", std::move(token));
    }
    if (_config) {
        // The order matters: mode 3 without an entry tries 3, then 1.
        for (int id : {modeId, DefaultModeId}) {
            auto found = std::ranges::find(_config->Entries, id, &RoundModeBackgroundColorsEntry::ModeId);
            if (found != _config->Entries.end()) {
                co_return found->Colors;
            }
        }
    }
    // Reached without a configuration, or when neither mode has an entry.
    throw InvalidOperationError(Text::Format("There are no colours for mode {0}.", modeId));
}

}  // namespace Kavo::Features::RoundModes
