#include "Kavo/Features/Chest/Chest3DAssetPathProvider.h"

namespace Kavo::Features::Chest {

static std::string PathOf(int modeId, std::string_view place) {
    static constexpr std::array names{"Regular", "Queen", "King"};
    const bool isKnown = modeId >= 1 && modeId <= static_cast<int>(names.size());
    return Text::Format("BingoRoom/Prefabs/3DChests/ClamChest_{0}_{1}.prefab",
                        names[isKnown ? static_cast<std::size_t>(modeId - 1) : 0], place);
}

std::string Chest3DAssetPathProvider::GetInRoundChest3DModelPath(int modeId) {
    return PathOf(modeId, "InRound");
}

std::string Chest3DAssetPathProvider::GetSummaryChest3DModelPath(int modeId) {
    return PathOf(modeId, "Summary");
}

}  // namespace Kavo::Features::Chest
