#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::BingoCards {

// How a modifier is to appear. It is passed along whenever one is applied, but ModifierApplier doesn't use it.
struct ModifierSettings {
    bool ShowCards = false;
    bool ShowNumberAnimation = false;
    bool ShowTileAnimation = false;
    bool HideOriginalTileFrame = true;
    bool HideOriginalTile = false;
    bool IsDaub = false;
    bool IsStickerEnabled = false;
    float Scale = 1;

    bool ApplyImpactsToOriginalTile() const { return !HideOriginalTile; }
    bool operator==(const ModifierSettings&) const = default;

    static ModifierSettings Default() { return {}; }
    static ModifierSettings Daub() {
        return {.ShowTileAnimation = true, .HideOriginalTileFrame = false, .HideOriginalTile = true, .IsDaub = true};
    }
    static ModifierSettings ShowTileAndNumber() { return {.ShowNumberAnimation = true, .ShowTileAnimation = true}; }
    static ModifierSettings GracePeriod() { return {.IsDaub = true}; }
};

class IModifierApplier {
public:
    virtual ~IModifierApplier() = default;
    // Puts the modifier on its cell, where it acts from now on, and shows it. Does nothing if the cell has one of its
    // type already.
    virtual Task<> ApplyAsync(Ref<IBingoCard> card, Ref<CellModifierModel> modifier, ModifierSettings settings,
                              CancellationToken token) = 0;
};

class ModifierApplier final : public Object, public IModifierApplier {
public:
    ModifierApplier(Ref<IAssetLoader> assetLoader, Ref<IBingoCardsAssetPathProvider> assetPathProvider,
                    Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _assetLoader(std::move(assetLoader)),
          _assetPathProvider(std::move(assetPathProvider)),
          _roomEventBus(std::move(roomEventBus)) {}
    Task<> ApplyAsync(Ref<IBingoCard> card, Ref<CellModifierModel> modifier, ModifierSettings settings,
                      CancellationToken token) override;

private:
    Task<> ShowAsync(Handle<ICardCellView> cell, ModifierType type, CancellationToken token);

    Ref<IAssetLoader> _assetLoader;
    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
};

// Puts those of the card's modifiers that aren't active yet on their cells, all at once.
Task<> ActivateModsAsync(Ref<IModifierApplier> applier, Ref<IBingoCard> card, ModifierSettings settings,
                         CancellationToken token);

}  // namespace Kavo::Bingo::BingoCards
