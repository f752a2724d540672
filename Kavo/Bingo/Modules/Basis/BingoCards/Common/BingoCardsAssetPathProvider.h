/*
 * Declares where the prefabs of the cards' views are found, as an interface for the code that
 * instantiates them and a class that also serves the room's preloading. A path is worked out when
 * it is asked for: the skinned getters hand a file name relative to the skin folder to InSkin,
 * which combines it with the mechanics and skin held by the info provider. The info provider
 * therefore has to have collected the room's settings first; before that the paths are resolved
 * from its default values.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"

namespace Kavo::Bingo::BingoCards {

// Finds the templates of the cards' views, by the room's card mechanics and skin.
class IBingoCardsAssetPathProvider {
public:
    virtual ~IBingoCardsAssetPathProvider() = default;
    virtual std::string LayoutView() const = 0;
    virtual std::string CardView() const = 0;
    virtual std::string CellView() const = 0;
    virtual std::string RegularDauberView() const = 0;
    virtual std::string BingoDauberView() const = 0;
    virtual std::string BingoPatternDauberView() const = 0;
    virtual std::string BingoStampView() const = 0;
    // The layout view and this one have a fixed path; the other getters depend on the skin.
    virtual std::string BingoStampRewardView() const = 0;
    virtual std::string ModifierView() const = 0;
    virtual std::string TileBreakView() const = 0;
};

// If a skin lacks a view, it comes from the default skin of its mechanics, then from the default mechanics.
class BingoCardsAssetPathProvider final : public Object,
                                          public IBingoCardsAssetPathProvider,
                                          public Room::IModulePreloadAssetPathProvider {
public:
    BingoCardsAssetPathProvider(Ref<IBingoCardsInfoProvider> infoProvider,
                                Ref<Room::IFallbackPathResolver> fallbackPathResolver)
        : _infoProvider(std::move(infoProvider)), _fallbackPathResolver(std::move(fallbackPathResolver)) {}

    std::string LayoutView() const override;
    // The path is relative to the folder of a skin, so a skin that brings its own view must keep
    // the same subfolder and file name to be found.
    std::string CardView() const override { return InSkin("Cards/Prefabs/CardView.prefab"); }
    std::string CellView() const override { return InSkin("Cards/Prefabs/CardCellView.prefab"); }
    std::string RegularDauberView() const override { return InSkin("Daubers/Prefabs/RegularDauberView.prefab"); }
    std::string BingoDauberView() const override { return InSkin("Daubers/Prefabs/BingoDauberView.prefab"); }
    std::string BingoPatternDauberView() const override {
        return InSkin("Daubers/Prefabs/BingoPatternDauberView.prefab");
    }
    std::string BingoStampView() const override { return InSkin("BingoStamps/Prefabs/BingoStampView.prefab"); }
    std::string BingoStampRewardView() const override;
    std::string ModifierView() const override { return InSkin("Modifiers/Prefabs/ModifierView.prefab"); }
    std::string TileBreakView() const override { return InSkin("Cards/Prefabs/TileBreakView.prefab"); }
    // Calls the getters anew, so the list matches the settings at the time of the call.
    std::vector<std::string> GetMandatoryAssets() const override;

private:
    std::string InSkin(const std::string& file) const;

    // Shared with the rest of the room and read at each lookup, never copied here.
    Ref<IBingoCardsInfoProvider> _infoProvider;
    Ref<Room::IFallbackPathResolver> _fallbackPathResolver;
};

}  // namespace Kavo::Bingo::BingoCards
