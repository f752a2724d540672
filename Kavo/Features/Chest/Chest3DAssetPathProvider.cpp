/*
 * Makes a chest's prefab path from the round mode and the place where it is shown.
 */
#include "Kavo/Features/Chest/Chest3DAssetPathProvider.h"

namespace Kavo::Features::Chest {

static std::string PathOf(int modeId, std::string_view place) {
    static constexpr std::array names{"Regular", "Queen", "King"};
    // Modes count from 1: 1 gives "Regular" and 3 gives "King". 7 is clamped to 3, and 0 to 1.
    const auto index = static_cast<std::size_t>(std::clamp(modeId, 1, static_cast<int>(names.size())) - 1);
    return Text::Format("BingoRoom/Prefabs/3DChests/ClamChest_{0}_{1}.prefab", names[index], place);
}

std::string Chest3DAssetPathProvider::GetInRoundChest3DModelPath(int modeId) {
    return PathOf(modeId, "InRound");
}

std::string Chest3DAssetPathProvider::GetSummaryChest3DModelPath(int modeId) {
    return PathOf(modeId, "Summary");
}

}  // namespace Kavo::Features::Chest
