/*
 * Puts modifiers on cells, in the model first and on the screen after that. The cell and the event
 * bus know of a modifier before its view starts to load, so it counts even if the view never
 * appears. ActivateModsAsync does this for a card's waiting modifiers without waiting for one
 * before starting the next.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Modifiers/ModifierApplier.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::BingoCards {

Task<> ModifierApplier::ApplyAsync(Ref<IBingoCard> card, Ref<CellModifierModel> modifier, ModifierSettings,
                                   CancellationToken token) {
    auto found = card->CellsByIndexes().find(modifier->Index);
    if (found == card->CellsByIndexes().end()) {
        throw ArgumentError("modifier",
                            "Card " + std::to_string(card->Id()) + " has no cell " + std::to_string(modifier->Index));
    }
    auto cell = found->second;
    // A refused modifier keeps its state, and no event is published for it.
    if (!cell->TryToAddMod(modifier)) {
        co_return;
    }
    // Set before publishing, so that handlers find the modifier active.
    modifier->State = CellModState::Active;
    _roomEventBus->Publish(Room::ModifierAppliedEvent{card->Id()});
    co_await Quietly(ShowAsync(cell->View(), modifier->Type, std::move(token)));
}

Task<> ModifierApplier::ShowAsync(Handle<ICardCellView> cell, ModifierType type, CancellationToken token) {
    auto object = co_await _assetLoader->InstantiateAsync(_assetPathProvider->ModifierView(), nullptr, token);
    auto view = object ? object->Get<IModifierView>() : Handle<IModifierView>();
    if (!view || token.IsCancelled()) {
        co_return;
    }
    view->SetType(type);
    cell->AddModifier(view);
    cell->EnableNumberStroke(true);
}

Task<> ActivateModsAsync(Ref<IModifierApplier> applier, Ref<IBingoCard> card, ModifierSettings settings,
                         CancellationToken token) {
    std::vector<Task<>> applying;
    // Walks a copy, so the loop holds even if a handler of the published event changes the card's
    // list.
    for (const auto& modifier : std::vector(card->Mods())) {
        if (modifier->State == CellModState::WaitingForActivation) {
            applying.push_back(applier->ApplyAsync(card, modifier, settings, token));
        }
    }
    return WhenAll(std::move(applying));
}

}  // namespace Kavo::Bingo::BingoCards
