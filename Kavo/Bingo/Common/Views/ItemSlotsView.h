#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/UI/Image.h"

namespace Kavo::Bingo {

// A strip under a card with a place for each thing that has to be found there, filled from the left.
class ItemSlotsView : public Component {
public:
    void SetSlotCount(int count);
    void SetFoundCount(int count);

private:
    Handle<RectTransform> _background;
    Template<Image> _slot;
    Ref<const Picture> _foundSprite;
    float _itemSpacing = 0.7f;
    float _backgroundPadding = 0.25f;
    std::vector<Handle<Image>> _slots;

    BOOST_DESCRIBE_CLASS(ItemSlotsView, (Component), (), (),
                         (_background, _slot, _foundSprite, _itemSpacing, _backgroundPadding))
};

}  // namespace Kavo::Bingo
