/*
 * Holds one list entry per lock and hides the view when the last is removed.
 */
#include "Kavo/Core/Presentation/InputBlockOverlay.h"

namespace Kavo::Core {

void InputBlockOverlay::Lock(std::string source) {
    _sources.push_back(std::move(source));
    _view->SetVisible(true);
}

void InputBlockOverlay::Unlock(std::string_view source) {
    auto held = std::ranges::find(_sources, source);
    if (held == _sources.end()) {
        return;
    }
    // Removes a single entry, so a second lock by the same source keeps the view visible.
    _sources.erase(held);
    if (_sources.empty() && _view) {
        _view->SetVisible(false);
    }
}

void InputBlockOverlay::Dispose() {
    _sources.clear();
    if (_view) {
        _view->SetVisible(false);
    }
}

}  // namespace Kavo::Core
