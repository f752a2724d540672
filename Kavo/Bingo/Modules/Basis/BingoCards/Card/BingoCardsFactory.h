/*
 * Declares the factory that makes a card together with its view, from assets whose keys come from
 * the path provider.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCardsFactory.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::BingoCards {

class BingoCardsFactory final : public Object, public IBingoCardsFactory {
public:
    BingoCardsFactory(Ref<IAssetLoader> assetLoader, Ref<IBingoCardsAssetPathProvider> assetPathProvider)
        : _assetLoader(std::move(assetLoader)), _assetPathProvider(std::move(assetPathProvider)) {}

    Task<Ref<IBingoCard>> CreateAsync(BingoCardModel model, CancellationToken token) override;

private:
    // Takes the key by value, since the coroutine still needs it after waiting. Throws if the
    // asset doesn't give a T.
    template <class T>
    Task<Handle<T>> CreateViewAsync(std::string key, CancellationToken token);

    Ref<IAssetLoader> _assetLoader;
    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
};

}  // namespace Kavo::Bingo::BingoCards
