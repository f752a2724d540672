/*
 * Declares the controller that looks after the hidden things of one card, which it gets as its
 * IBingoCard argument. What lies below the card comes from the round config, the daubs and the
 * clearing arrive over the room's event bus.
 */
#pragma once

#include "Kavo/Bingo/Common/Views/ItemSlotsView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/PreBingoTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItItemView.h"

namespace Kavo::Bingo::SearchIt {

// Hides the things below the cells of a card, and shows what is found.
class SearchItCardController final : public ViewControllerWithResultBase<Ref<BingoCards::IBingoCard>> {
public:
    // Only keeps its collaborators; nothing is subscribed or loaded before FlowAsync runs.
    SearchItCardController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<SearchItRoundConfigService> roundConfig,
                           Ref<SearchItAssetPathProvider> assetPathProvider,
                           Ref<BingoCards::IPreBingoTaskAwaiter> preBingoTaskAwaiter)
        : _roomEventBus(std::move(roomEventBus)),
          _roundConfig(std::move(roundConfig)),
          _assetPathProvider(std::move(assetPathProvider)),
          _preBingoTaskAwaiter(std::move(preBingoTaskAwaiter)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    const ItemList& Items() const;
    Task<> PlaceAsync(std::size_t item, CancellationToken token);
    Vector3 CentreOf(const Item& item) const;
    void OnCellValidDaubed(const Room::CellValidDaubedEvent& event);
    void OnFound(std::size_t item);
    // The handle comes by value, so the coroutine has its own copy across suspensions, whatever
    // happens to the entry in _views.
    Task<> RevealAsync(Handle<SearchItItemView> view, int foundCount, CancellationToken token);
    // The bus serves the whole room: clearing card 2 must leave the things of card 1 visible.
    void OnCardClearing(const Room::CardClearingEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<SearchItRoundConfigService> _roundConfig;
    Ref<SearchItAssetPathProvider> _assetPathProvider;
    Ref<BingoCards::IPreBingoTaskAwaiter> _preBingoTaskAwaiter;
    std::map<std::size_t, Handle<SearchItItemView>> _views;  // by item, until it is found
    std::vector<Task<>> _reveals;
    Handle<ItemSlotsView> _progressPanel;
};

}  // namespace Kavo::Bingo::SearchIt
