/*
 * Builds the prefab paths for the card views: two are fixed strings, the rest go through InSkin,
 * which asks the fallback resolver with the room's current mechanics and skin.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"

namespace Kavo::Bingo::BingoCards {

std::string BingoCardsAssetPathProvider::LayoutView() const {
    // Not passed through InSkin, so the layout is the same prefab whatever the room's mechanics
    // and skin.
    return "BingoRoom/Prefabs/RoomBasis/BingoCards/Prefabs/BingoCardsLayoutView.prefab";
}

std::string BingoCardsAssetPathProvider::BingoStampRewardView() const {
    return "BingoRoom/Prefabs/RoomBasis/BingoCards/Prefabs/BingoStampRewardView.prefab";
}

std::vector<std::string> BingoCardsAssetPathProvider::GetMandatoryAssets() const {
    return {LayoutView(),
            CardView(),
            RegularDauberView(),
            BingoDauberView(),
            BingoPatternDauberView(),
            BingoStampView(),
            BingoStampRewardView(),
            ModifierView(),
            TileBreakView()};
}

std::string BingoCardsAssetPathProvider::InSkin(const std::string& file) const {
    // The settings are read on each call and no path is kept, so a later Collect changes the paths
    // returned from then on.
    const auto& info = _infoProvider->InfoModel();
    return _fallbackPathResolver->ResolveInSkin("BingoRoom/Skins/BingoCards", {info.MechanicsName, info.SkinName},
                                                file);
}

}  // namespace Kavo::Bingo::BingoCards
