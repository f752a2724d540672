/*
 * Places the hidden items of one card and reveals them as their cells are daubed. FlowAsync()
 * subscribes to the events only after all views are loaded, so the handlers meet a complete
 * _views. An item is known by its position in Items(), which is also its key in _views. It stays
 * there until its last cell is daubed, then OnFound() takes it out and starts its reveal.
 */
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItCardController.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Bingo::SearchIt {

static const ClassLogger Log("SearchItCardController");

// Returns a reference, so a card without items gets a static empty list that outlives the call.
const ItemList& SearchItCardController::Items() const {
    static const ItemList none;
    const auto items = _roundConfig->ItemsPerCard().find(Args()->Id());
    return items == _roundConfig->ItemsPerCard().end() ? none : items->second;
}

Task<> SearchItCardController::FlowAsync(CancellationToken token) {
    const auto panels = Args()->View()->Layout()->BottomPanelContainer()->Owner().AllInChildren<ItemSlotsView>(true);
    _progressPanel = panels.empty() ? nullptr : panels[0];
    std::vector<Task<>> placing;
    for (std::size_t i = 0; i < Items().size(); i++) {
        placing.push_back(PlaceAsync(i, token));
    }
    co_await WhenAll(std::move(placing));
    UntilStopped(
        _roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &SearchItCardController::OnCellValidDaubed));
    UntilStopped(_roomEventBus->Subscribe<Room::CardClearingEvent>(this, &SearchItCardController::OnCardClearing));
}

Task<> SearchItCardController::PlaceAsync(std::size_t item, CancellationToken token) {
    const auto& hidden = Items()[item];
    const auto key = _assetPathProvider->TryGetItemView(hidden.Type);
    // Such an item gets no entry in _views, so daubs on its cells are ignored later on.
    if (!key) {
        ErrorHandler::Report(Errors::Bingo::SearchIt::PrefabNotFoundWarning,
                             "There is no template for the hidden item " + hidden.Type);
        co_return;
    }
    const auto view = co_await LoadViewAsync<SearchItItemView>(
        *key, &Args()->View()->Layout()->AnimationContainer()->Owner(), std::move(token));
    view->SetWorldPosition(CentreOf(Items()[item]));
    _views[item] = view;
}

// Takes the middle of the box around the cells, not their average. Cells at (0, 0), (1, 0), (2, 0)
// and (2, 1) give (1, 0.5), where the average would be (1.25, 0.25). Indexes that the card doesn't
// have are skipped.
Vector3 SearchItCardController::CentreOf(const Item& item) const {
    std::optional<Vector3> smallest;
    Vector3 largest;
    for (const int index : item.CellIndexes) {
        const auto cell = Args()->CellsByIndexes().find(index);
        if (cell == Args()->CellsByIndexes().end()) {
            continue;
        }
        const auto place = cell->second->View()->CellTransform()->Position();
        if (!smallest) {
            smallest = largest = place;
        }
        smallest = {std::min(smallest->X, place.X), std::min(smallest->Y, place.Y), std::min(smallest->Z, place.Z)};
        largest = {std::max(largest.X, place.X), std::max(largest.Y, place.Y), std::max(largest.Z, place.Z)};
    }
    return (smallest.value_or(Vector3()) + largest) / 2;
}

void SearchItCardController::OnCellValidDaubed(const Room::CellValidDaubedEvent& event) {
    if (event.CardId != Args()->Id()) {
        return;
    }
    const auto item = std::ranges::find_if(Items(), [&](const Item& hidden) {
        return std::ranges::find(hidden.CellIndexes, event.Cell->Index()) != hidden.CellIndexes.end();
    });
    // For a cell without an item this is the size of the list, and the check below returns before
    // item is read.
    const auto index = static_cast<std::size_t>(item - Items().begin());
    // An item that was already found is no longer in the map, so it can't be counted twice.
    const auto view = _views.find(index);
    if (item == Items().end() || view == _views.end()) {
        return;
    }
    view->second->Show();
    // The cell of this event is checked as well, so it has to be marked as daubed before the event
    // is sent.
    if (std::ranges::all_of(item->CellIndexes, [this](int cell) {
            const auto found = Args()->CellsByIndexes().find(cell);
            return found != Args()->CellsByIndexes().end() && IsDaubed(*found->second);
        })) {
        OnFound(index);
    }
}

void SearchItCardController::OnFound(std::size_t item) {
    // The caller has made sure that the entry exists; without one there would be nothing to
    // unwrap. Once taken out, the view is also out of reach of OnCardClearing(), which hides only
    // what wasn't found.
    const auto view = _views.extract(item).mapped();
    // Counts the reveals that were started, not those that have ended. With two in the list this
    // is item 3, even while the others still play.
    const int found = static_cast<int>(_reveals.size()) + 1;
    _reveals.push_back(RevealAsync(view, found, LifetimeToken()));
    Log->Info(Text::Format("SearchIt item found: {0}, total found: {1}/{2}, cardId: {3}", item, found,
                           _roundConfig->TargetAmount(), Args()->Id()));
    // True for just one item, so the task is added once. It covers all reveals, since earlier ones
    // may still be running.
    if (found == _roundConfig->TargetAmount()) {
        _preBingoTaskAwaiter->AddTask(Args()->Id(), WhenAll(_reveals));
    }
}

Task<> SearchItCardController::RevealAsync(Handle<SearchItItemView> view, int foundCount, CancellationToken token) {
    co_await view->PlayRevealAnimationAsync(std::move(token));
    // The panel counts the item only after its animation. A card without a panel still plays the
    // reveal.
    if (_progressPanel) {
        _progressPanel->SetFoundCount(foundCount);
    }
}

void SearchItCardController::OnCardClearing(const Room::CardClearingEvent& event) {
    if (event.CardId == Args()->Id()) {
        for (const auto& [item, view] : _views) {
            view->Hide();
        }
    }
}

}  // namespace Kavo::Bingo::SearchIt
