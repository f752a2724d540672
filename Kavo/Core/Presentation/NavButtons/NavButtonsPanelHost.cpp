/*
 * Keeps the container of each lobby panel with the buttons mounted in it, and puts these in the
 * configured order. Ending the subscription from RegisterContainer drops both together. Place only
 * orders a view; it doesn't move it into the container.
 */
#include "Kavo/Core/Presentation/NavButtons/NavButtonsPanelHost.h"

namespace Kavo::Core {

COMPONENT(NavButtonsPanelWidgetView);

Subscription NavButtonsPanelHost::RegisterContainer(NavButtonsPanelLocation location, Handle<RectTransform> container) {
    _panels[location].Container = std::move(container);
    _registered.Raise(location);
    return Subscription([weak = Weak<NavButtonsPanelHost>(Self(this)), location] {
        if (const auto host = weak.lock()) {
            // Erased before the event, so listeners that ask for the container already get null.
            host->_panels.erase(location);
            host->_unregistered.Raise(location);
        }
    });
}

Handle<RectTransform> NavButtonsPanelHost::TryGetContainer(NavButtonsPanelLocation location) const {
    const auto panel = _panels.find(location);
    return panel == _panels.end() ? Handle<RectTransform>() : panel->second.Container;
}

void NavButtonsPanelHost::Place(NavButtonsPanelLocation location, NavButtonId id, Handle<SceneObject> view) {
    auto& mounted = _panels[location].Mounted;
    mounted[id] = std::move(view);
    // Counts mounted buttons only: with puzzles, momentum and offer configured and momentum
    // missing, puzzles gets 0 and offer 1.
    std::size_t place = 0;
    for (const auto ordered : _configuration->ButtonsOf(location)) {
        const auto placed = mounted.find(ordered);
        if (placed != mounted.end() && placed->second) {
            placed->second->SetSiblingIndex(place++);
        }
    }
}

Handle<SceneObject> NavButtonsPanelHost::TryGetMountedView(NavButtonId id) const {
    for (const auto& [location, panel] : _panels) {
        const auto view = panel.Mounted.find(id);
        if (view != panel.Mounted.end() && view->second) {
            return view->second;
        }
    }
    return {};
}

}  // namespace Kavo::Core
