#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"

namespace Kavo::Bingo::BingoCards {

static const std::string DefaultName = "Default";

std::string BingoCardsAssetPathProvider::LayoutView() const {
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
    const auto& info = _infoProvider->InfoModel();
    // An empty name would be found everywhere in the path.
    const auto& mechanics = info.MechanicsName.empty() ? DefaultName : info.MechanicsName;
    const auto& skin = info.SkinName.empty() ? DefaultName : info.SkinName;
    return _fallbackPathResolver->Resolve("BingoRoom/Skins/BingoCards/" + mechanics + "/" + skin + "/" + file,
                                          {mechanics, skin}, DefaultName);
}

}  // namespace Kavo::Bingo::BingoCards
