/*
 * Switches the background to that of the mode and opens the tooltip on a tap, which it listens for
 * only while enabled.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupSkuView.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsPopupSkuView);

void BcsPopupSkuView::SetMode(int modeIndex) {
    // With three backgrounds, index 4 shows number 2. With none, the loop doesn't run.
    const auto shown = std::min(modeIndex, static_cast<int>(_backgrounds.size()) - 1);
    for (int i = 0; i < static_cast<int>(_backgrounds.size()); i++) {
        _backgrounds[static_cast<std::size_t>(i)]->SetActive(i == shown);
    }
}

void BcsPopupSkuView::OnEnabled() {
    Component::OnEnabled();
    _clicked = _tooltipButton->Clicked.Subscribe(this, [](BcsPopupSkuView* self) { self->_tooltipView->Show(); });
}

void BcsPopupSkuView::OnDisabled() {
    _clicked.Reset();
    Component::OnDisabled();
}

}  // namespace Kavo::Features::Lobby
