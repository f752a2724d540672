/*
 * Listens for valid daubs and publishes an event for each active modifier on the daubed cell. The
 * number of daubs in it is worked out from the round's data and from the cards as they are at that
 * moment, so CardsReadyEvent has to come first; without cards the number is 0.
 */
#include "Kavo/Bingo/Modules/Core/Round/Rewards/ModifierActivationNotifier.h"

namespace Kavo::Bingo::Round {

using BingoCards::CellModState;
using BingoCards::ModifierType;

void ModifierActivationNotifier::Created() {
    Object::Created();
    using Self = ModifierActivationNotifier;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](Self* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed));
}

void ModifierActivationNotifier::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    // A copy, because a handler of the event may put more modifiers on the cell.
    for (const auto& modifier : std::vector(event.Cell->Modifiers())) {
        if (modifier->State == CellModState::Active && modifier->Type != ModifierType::None) {
            // The last value is true for a daub that didn't come from the player.
            _roomEventBus->Publish(Room::ModifierActivatedEvent{modifier->Type, event.Cell->CardId(),
                                                                GetDaubsApplied(modifier->Type, modifier->ExperienceId),
                                                                event.Source != BingoCards::DaubSource::Player});
        }
    }
}

int ModifierActivationNotifier::GetDaubsApplied(ModifierType type, int experienceId) const {
    const auto& round = _roundDataService->RoundData();
    // Each part of the round's data may be absent. Then the event is still published, with 0
    // daubs.
    if (!round || !round->Experience || !round->Experience->Modifiers) {
        return 0;
    }
    const auto& experiences = *round->Experience->Modifiers;
    const auto experience = std::ranges::find(experiences, experienceId, &ModifierExperienceDataModel::ExperienceId);
    if (experience == experiences.end() || !experience->Details || !experience->Details->Targets) {
        return 0;
    }
    const auto& targets = *experience->Details->Targets;
    // Two counts over the active cards: free is the number of undaubed cells, hit the number of
    // targets whose cell is undaubed. With three targets, one of them daubed, and ten free cells,
    // a candy gives min(3, 10) = 3 and another modifier gives 2. With only two free cells left,
    // the candy gives 2.
    int free = 0;
    int hit = 0;
    for (const auto& card : _cards) {
        if (!card->IsActive()) {
            continue;
        }
        free += static_cast<int>(GetUndaubedCellIndexes(*card).size());
        hit += static_cast<int>(std::ranges::count_if(targets, [&](const auto& target) {
            const auto cell = card->CellsByIndexes().find(target->CellIndex);
            // Cell indexes repeat from card to card, so the target's card must match too. A target
            // whose index the card doesn't have isn't counted.
            return target->CardId == card->Id() && cell != card->CellsByIndexes().end() && !IsDaubed(*cell->second);
        }));
    }
    // Candies look for other cells when theirs are daubed already.
    return type == ModifierType::Candy ? std::min(static_cast<int>(targets.size()), free) : hit;
}

}  // namespace Kavo::Bingo::Round
