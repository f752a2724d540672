#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChancePanelView.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Bingo::RoundLastChance {

COMPONENT(RoundLastChancePanelView);

void RoundLastChancePanelView::OnCreated() {
    Component::OnCreated();
    _canvasGroup->BlocksRaycasts = false;
    _place = _buttonsPanel->AnchoredPosition();
    Owner().SetActive(false);
}

Handle<RectTransform> RoundLastChancePanelView::GetActivitySlot(RoundLastChanceActivitySlotId slotId) const {
    return _slots.at(static_cast<std::size_t>(slotId) - 1);
}

Task<> RoundLastChancePanelView::ShowAsync(CancellationToken token) {
    for (const auto& slot : _slots) {
        slot->Owner().SetActive(!slot->Owner().Children().empty());
    }
    Tween::KillAll(_buttonsPanel);
    _buttonsPanel->SetAnchoredPosition(BelowScreen());
    Owner().SetActive(true);
    return Tween::AnchoredMove(_buttonsPanel, _place, _transitionDurationSeconds)
        .Eased(Ease::OutBack)
        .OnComplete(this, [](RoundLastChancePanelView* self) { self->_canvasGroup->BlocksRaycasts = true; })
        .Done(std::move(token));
}

Task<> RoundLastChancePanelView::HideAsync(CancellationToken token) {
    if (!Owner().IsActiveSelf()) {
        return ReadyTask();
    }
    _canvasGroup->BlocksRaycasts = false;
    Tween::KillAll(_buttonsPanel);
    return Tween::AnchoredMove(_buttonsPanel, BelowScreen(), _transitionDurationSeconds)
        .Eased(Ease::InBack)
        .OnComplete(this, [](RoundLastChancePanelView* self) { self->Owner().SetActive(false); })
        .Done(std::move(token));
}

}  // namespace Kavo::Bingo::RoundLastChance
