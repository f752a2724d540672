#pragma once

#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"

namespace Kavo::Bingo::RoundLastChance {

// The buttons of the last chance. They come up from below, and can be tapped once they stand.
class RoundLastChancePanelView : public Component {
public:
    // Where the activity of this slot builds its button.
    Handle<RectTransform> GetActivitySlot(RoundLastChanceActivitySlotId slotId) const;
    // Slots without a button take no place.
    Task<> ShowAsync(CancellationToken token);
    Task<> HideAsync(CancellationToken token);

    void OnCreated() override;

private:
    Vector2 BelowScreen() const { return {_place.X, _place.Y - _offscreenOffset}; }

    Handle<CanvasGroup> _canvasGroup;
    Handle<RectTransform> _buttonsPanel;
    std::vector<Handle<RectTransform>> _slots;  // the first for Slot1
    float _offscreenOffset = 400;
    float _transitionDurationSeconds = 0.35f;
    Vector2 _place;

    BOOST_DESCRIBE_CLASS(RoundLastChancePanelView, (Component), (), (),
                         (_canvasGroup, _buttonsPanel, _slots, _offscreenOffset, _transitionDurationSeconds))
};

}  // namespace Kavo::Bingo::RoundLastChance
