/*
 * Draws a variant anew whenever the view is enabled, and sets every variant's state, so the
 * previous one goes out.
 */
#include "Kavo/Features/Lobby/Pages/ComingSoonPage.h"

namespace Kavo::Features::Lobby {

COMPONENT(ComingSoonPageView);

void ComingSoonPageView::OnEnabled() {
    Component::OnEnabled();
    const auto shown = _random.Next(static_cast<int>(_variants.size()));
    for (int i = 0; i < static_cast<int>(_variants.size()); i++) {
        _variants[static_cast<std::size_t>(i)]->SetActive(i == shown);
    }
}

}  // namespace Kavo::Features::Lobby
