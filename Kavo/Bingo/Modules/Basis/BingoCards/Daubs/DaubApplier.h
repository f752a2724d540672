#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCell.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::BingoCards {

// Only shows a daub. What may be daubed, and what follows from it, stands in DaubStrategies.h.
class IDaubApplier {
public:
    virtual ~IDaubApplier() = default;
    // Breaks the cell's tile and puts a dauber there that shows the bingo count. Ends when the dauber begins to appear.
    virtual Task<> ApplyAsync(Ref<ICardCell> cell, int bingoCount, CancellationToken token) = 0;
};

class DaubApplier final : public Object, public IDaubApplier {
public:
    DaubApplier(Ref<IAssetLoader> assetLoader, Ref<IBingoCardsAssetPathProvider> assetPathProvider)
        : _assetLoader(std::move(assetLoader)), _assetPathProvider(std::move(assetPathProvider)) {}
    Task<> ApplyAsync(Ref<ICardCell> cell, int bingoCount, CancellationToken token) override;

private:
    static Task<> PlayTileBreakAsync(InstanceResource effect, Handle<ICardCellView> cell, CancellationToken token);

    Ref<IAssetLoader> _assetLoader;
    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
};

}  // namespace Kavo::Bingo::BingoCards
