/*
 * Puts bingo daubers on the predaubed cells of a card and on the cells of its patterns, then hides
 * the regular daubers there. One task per requested dauber loads the view if the cell has none,
 * shows the bingo count on it and hides the regular dauber. Beside them another task changes the
 * regular daubers of the whole card and publishes an event when that is done. The caller waits for
 * none of these tasks.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoPatternAnimator.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoPatternAnimator");

void BingoPatternAnimator::ShowMultiBingoPatterns(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                                                  const BingoPatternList& previousPatterns, int bingoCount,
                                                  const CancellationToken& token) {
    for (const auto& cell : card->Cells()) {
        // Predaubed cells get a dauber of their own look, whether or not a pattern contains them.
        // The loop over the patterns therefore skips them.
        if (cell->IsPredaubed()) {
            ShowDauber(cell, bingoCount, _assetPathProvider->BingoPatternDauberView(), token);
        }
    }
    // A cell in several patterns is requested several times. ShowDauberAsync lets it keep a single
    // dauber.
    for (const auto* list : {&patterns, &previousPatterns}) {
        for (const auto& pattern : *list) {
            for (int index : pattern.Indexes()) {
                if (const auto& cell = card->CellsByIndexes().at(index); !cell->IsPredaubed()) {
                    ShowDauber(cell, bingoCount, _assetPathProvider->BingoDauberView(), token);
                }
            }
        }
    }
    Forget(FadeRegularDaubersAsync(card, bingoCount, token), Log, token);
}

void BingoPatternAnimator::ShowDauber(const Ref<ICardCell>& cell, int bingoCount, std::string path,
                                      const CancellationToken& token) {
    Forget(ShowDauberAsync(cell, bingoCount, std::move(path), token), Log, token);
}

// The cell, path and token are taken by value because the coroutine outlives the call that started
// it.
Task<> BingoPatternAnimator::ShowDauberAsync(Ref<ICardCell> cell, int bingoCount, std::string path,
                                             CancellationToken token) {
    auto view = cell->View();
    if (!view->HasBingoDauber()) {
        auto object = co_await _assetLoader->InstantiateAsync(std::move(path), nullptr, token);
        if (!object || token.IsCancelled()) {
            co_return;
        }
        // While the dauber was loading, the cell may have got one for another of the card's patterns.
        if (!view->SetBingoDauber(object->Get<IBingoDauberView>())) {
            Destroy(object);
        }
    }
    // A dauber that the cell already had is reused here and gets the new count. The regular dauber
    // stays until this has finished, so the cell isn't left bare.
    co_await view->ShowBingoCountAsync(bingoCount, token);
    if (!token.IsCancelled()) {
        view->HideRegularDauber();
    }
}

Task<> BingoPatternAnimator::FadeRegularDaubersAsync(Ref<IBingoCard> card, int bingoCount, CancellationToken token) {
    std::vector<Task<>> fades;
    for (const auto& cell : card->Cells()) {
        // The tasks are gathered first and awaited together, so the cells change at the same time
        // and not one after another.
        fades.push_back(cell->View()->SetRegularDauberBingoSprite(bingoCount, token));
    }
    co_await Quietly(WhenAll(std::move(fades)));
    if (!token.IsCancelled()) {
        _roomEventBus->Publish(Room::RegularDaubersFadedEvent{card->Id(), bingoCount});
    }
}

}  // namespace Kavo::Bingo::BingoCards
