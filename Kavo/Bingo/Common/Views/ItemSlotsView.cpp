/*
 * Lays out a centred row of slots and marks the first ones as found. SetSlotCount has to come
 * before SetFoundCount, which changes only slots that exist.
 */
#include "Kavo/Bingo/Common/Views/ItemSlotsView.h"

namespace Kavo::Bingo {

COMPONENT(ItemSlotsView);

void ItemSlotsView::SetSlotCount(int count) {
    const auto width = _itemSpacing * static_cast<float>(count) + 2 * _backgroundPadding;
    _background->SetSize({width, _background->Size().Y});
    for (int i = 0; i < count; i++) {
        const auto slot = Instantiate(_slot, &Owner());
        // Centres the row: 3 slots get the places -1, 0 and 1.
        const auto place = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
        slot->OwnTransform().SetAnchoredPosition({place * _itemSpacing, 0});
        _slots.push_back(slot);
    }
}

void ItemSlotsView::SetFoundCount(int count) {
    // A negative count is taken as 0, and one that is too large stops at the last slot.
    for (std::size_t i = 0; i < std::min(_slots.size(), static_cast<std::size_t>(std::max(count, 0))); i++) {
        _slots[i]->Sprite = _foundSprite;
        _slots[i]->Colour = {};
    }
}

}  // namespace Kavo::Bingo
