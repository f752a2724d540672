/*
 * Turns the toggles of the lobby's bottom panel into tab selections, and bounces the tab that
 * receives flying items. A toggle's index is its LobbyTab value, in both directions. The panel
 * listens to its toggles only while enabled, and a flag keeps selections made by code from being
 * reported as the player's.
 */
#include "Kavo/Features/Lobby/BottomPanel/LobbyBottomPanelView.h"

namespace Kavo::Features::Lobby {

COMPONENT(LobbyTabSkuTargetView);
COMPONENT(LobbyBottomPanelView);

void LobbyTabSkuTargetView::OnCreated() {
    Component::OnCreated();
    _initialScale = OwnTransform().LocalScale();
}

void LobbyTabSkuTargetView::OnDisabled() {
    _bounceTween.Kill();
    // A bounce cut off halfway would otherwise leave the tab at a wrong size.
    OwnTransform().SetLocalScale(_initialScale);
    Component::OnDisabled();
}

void LobbyTabSkuTargetView::Bounce() {
    _bounceTween.Kill();
    // Items can arrive faster than a bounce ends. Each bounce starts from the initial scale, so
    // the size doesn't drift.
    OwnTransform().SetLocalScale(_initialScale);
    _bounceTween = Tween::PunchScale(this, {.By = _initialScale * 0.15f, .Seconds = 0.25, .Vibrato = 5});
}

void LobbyBottomPanelView::OnEnabled() {
    Component::OnEnabled();
    const auto toggles = Toggles();
    for (std::size_t i = 0; i < toggles.size(); i++) {
        _subscriptions.push_back(toggles[i]->ValueChanged.Subscribe(
            this, [tab = static_cast<LobbyTab>(i)](LobbyBottomPanelView* self, bool isOn) {
                self->OnToggleValueChanged(tab, isOn);
            }));
    }
}

void LobbyBottomPanelView::OnDisabled() {
    // OnEnabled() subscribes anew each time, so old subscriptions left here would report a
    // selection twice.
    _subscriptions.clear();
    Component::OnDisabled();
}

void LobbyBottomPanelView::OnToggleValueChanged(LobbyTab tab, bool isOn) {
    // Going from Home to Store changes two toggles, and only the one switched on counts.
    if (isOn && !_isSettingSelectedTab) {
        _tabSelected.Raise(tab);
    }
}

LobbyTab LobbyBottomPanelView::SelectedTab() const {
    const auto toggles = Toggles();
    const auto selected = std::ranges::find_if(toggles, [](const auto& toggle) { return toggle->IsOn(); });
    return selected == toggles.end() ? LobbyTab::Home : static_cast<LobbyTab>(selected - toggles.begin());
}

void LobbyBottomPanelView::SetSelectedTab(LobbyTab tab) {
    _isSettingSelectedTab = true;
    // Resets the flag on leaving the function, after the loop below has switched the last toggle.
    const auto end = Subscription([this] { _isSettingSelectedTab = false; });
    const auto toggles = Toggles();
    const auto& selected = toggles[static_cast<std::size_t>(tab)];
    selected->SetIsOn(true);
    // Switches the other tabs off. Their toggles' group does that only while the lobby is seen.
    for (const auto& toggle : toggles) {
        if (toggle != selected) {
            toggle->SetIsOn(false);
        }
    }
}

}  // namespace Kavo::Features::Lobby
