/*
 * Loads the views of a card and joins them with its model. The card's view comes first and is
 * moved away, then the views of its cells are loaded together.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/BingoCardsFactory.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/BingoCard.h"

namespace Kavo::Bingo::BingoCards {

// New cards wait there until they are laid out.
static constexpr Vector3 OutOfSight{0, -1000, 0};

template <class T>
Task<Handle<T>> BingoCardsFactory::CreateViewAsync(std::string key, CancellationToken token) {
    auto object = co_await _assetLoader->InstantiateAsync(key, nullptr, token);
    token.ThrowIfCancelled();
    // Null both when nothing was instantiated and when the object has no component of this type.
    auto view = object ? object->template Get<T>() : Handle<T>();
    if (!view) {
        throw InvalidOperationError("\"" + key + "\" can't be shown.");
    }
    co_return view;
}

Task<Ref<IBingoCard>> BingoCardsFactory::CreateAsync(BingoCardModel model, CancellationToken token) {
    auto card = co_await CreateViewAsync<ICardView>(_assetPathProvider->CardView(), token);
    card->Layout()->CardTransform()->SetPosition(OutOfSight);
    std::vector<Task<Handle<ICardCellView>>> creating;
    for (std::size_t i = 0; i < model.Cells.size(); i++) {
        creating.push_back(CreateViewAsync<ICardCellView>(_assetPathProvider->CellView(), token));
    }
    // Must come before the card is made, since BingoCard::Created reads the cells from the view.
    card->SetCells(co_await WhenAll(std::move(creating)));
    co_return Make<BingoCard>(card, std::move(model));
}

}  // namespace Kavo::Bingo::BingoCards
