/*
 * Turns gestures into showing and hiding the panel, and keeps one tab at a time in its content.
 * CheatsInputListener raises Requested, which toggles the window; the registry's events add and
 * remove the buttons of tabs. SelectTab() and LeaveTab() change the selected id, the active
 * handler and the content together. Initialize() has to come first, since it makes the panel.
 */
#include "Kavo/Core/CheatSystem/CheatsController.h"

#include "Engine/Assets/Template.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Host/Acceleration.h"
#include "Engine/UI/Running.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/TextInput.h"

#include "Kavo/Core/CheatSystem/CheatElements.h"

namespace Kavo::Core {

COMPONENT(CheatsPanelView);
COMPONENT(CheatsInputListener);

// How much larger the panel is drawn than the game's own layout.
static constexpr float UiScale = 1.25f;
static constexpr float ShakeThreshold = 5;  // in g
// In seconds. Shaking crosses the threshold again and again, and without a pause each crossing
// would toggle the panel.
static constexpr double ShakeCooldown = 0.3;

// HasFourNewTouches() and IsShaken() remember something for the next frame, so both have to run in
// each frame, whether or not another gesture was seen.
void CheatsInputListener::Update() {
    const auto isTyping = std::ranges::any_of(Running<TextInput>::All(), &TextInput::HasFocus);
    if (HasFourNewTouches()) {
        Requested.Raise();
    }
    if (!isTyping && Screen::Current().Pointers().KeyPressed("C")) {
        Requested.Raise();
    }
    if (IsShaken()) {
        Requested.Raise();
    }
}

// Compares the touches with those of the frame before: {} then {0, 1, 2, 3} is true, {0} then {0,
// 1, 2, 3} is false, and so are four fingers that just stay down.
bool CheatsInputListener::HasFourNewTouches() {
    std::vector<int> touches;
    for (const auto& pointer : Screen::Current().Pointers().Pointers()) {
        touches.push_back(pointer.Id);
    }
    const auto before = std::exchange(_touches, touches);
    return touches.size() == 4 &&
           std::ranges::none_of(touches, [&](int touch) { return std::ranges::find(before, touch) != before.end(); });
}

bool CheatsInputListener::IsShaken() {
    const auto now = FrameClockOfProcess().Unscaled();
    if (now < _cooldownUntil) {
        return false;
    }
    const auto isAbove = Acceleration() > ShakeThreshold;
    // Stores the new state first, also when it is false; otherwise the next rise above the
    // threshold would go unnoticed.
    if (std::exchange(_wasAboveThreshold, isAbove) || !isAbove) {
        return false;
    }
    _cooldownUntil = now + ShakeCooldown;
    return true;
}

void CheatsController::Initialize() {
    _panel = Instantiate(Assets::Load<Template<CheatsPanelView>>("Kavo/Core/CheatSystem/CheatsDocument"), nullptr);
    _panel->Window->Owner().SetActive(_isVisible);
    FitViewport();
    _subscriptions.push_back(_aspectRatio->ConstraintChanged().Subscribe(this, &CheatsController::FitViewport));
    _subscriptions.push_back(_panel->CloseButton->Clicked.Subscribe(this, &CheatsController::ToggleVisibility));
    _subscriptions.push_back(
        _panel->Get<CheatsInputListener>()->Requested.Subscribe(this, &CheatsController::ToggleVisibility));
    _subscriptions.push_back(_registry->TabRegistered.Subscribe(this, &CheatsController::OnTabRegistered));
    _subscriptions.push_back(_registry->TabUnregistered.Subscribe(this, &CheatsController::OnTabUnregistered));
    // Tabs that were registered before the panel existed raised their event unheard.
    for (const auto& tabId : _registry->TabIds()) {
        OnTabRegistered(tabId);
    }
}

// Stops listening first, then leaves the tab while the panel and its content are still there.
void CheatsController::Dispose() {
    _subscriptions.clear();
    LeaveTab();
    _tabButtons.clear();
    if (_panel) {
        Destroy(&_panel->Owner());
    }
}

void CheatsController::FitViewport() {
    const auto canvas = _panel->Get<Canvas>();
    const auto reference = _aspectRatio->ReferenceResolution();
    // A smaller reference makes everything larger: 1000 by 2000 becomes 800 by 1600.
    canvas->ReferenceSize = {std::round(reference.X / UiScale), std::round(reference.Y / UiScale)};
    canvas->Fit();
    const auto viewport = _aspectRatio->Viewport();
    _panel->Window->SetAnchors({viewport.X, viewport.Y}, {viewport.Right(), viewport.Top()});
}

void CheatsController::SetVisible(bool isVisible) {
    if (!_panel) {
        return;
    }
    _isVisible = isVisible;
    _panel->Window->Owner().SetActive(isVisible);
    // A selected tab stays built while the panel is hidden, so showing it again has nothing to
    // choose.
    if (!isVisible || _selectedTabId) {
        return;
    }
    const std::string first(CheatsTabRegistry::DefaultTabId);
    const auto tabIds = _registry->TabIds();
    if (_tabButtons.contains(first)) {
        SelectTab(first);
    } else if (!tabIds.empty()) {
        SelectTab(tabIds.front());
    }
}

void CheatsController::OnTabRegistered(const std::string& tabId) {
    if (_tabButtons.contains(tabId)) {
        return;
    }
    // The handler is looked up only at the selection, so a second tab with this id can use the
    // same button.
    _tabButtons[tabId] = CheatElements::AddTab(*_panel->TabHeaders, tabId, false, [this, tabId] { SelectTab(tabId); });
    if (_isVisible && !_selectedTabId) {
        SelectTab(tabId);
    }
}

void CheatsController::OnTabUnregistered(const std::string& tabId) {
    const auto button = _tabButtons.find(tabId);
    if (button == _tabButtons.end()) {
        return;
    }
    Destroy(&button->second->Owner());
    _tabButtons.erase(button);
    if (_selectedTabId == tabId) {
        LeaveTab();
        if (!_tabButtons.empty()) {
            SelectTab(std::string(_tabButtons.begin()->first));
        }
    }
}

void CheatsController::SelectTab(const std::string& tabId) {
    if (_selectedTabId == tabId) {
        return;
    }
    LeaveTab();
    _selectedTabId = tabId;
    Mark(tabId, true);
    _activeHandler = _registry->GetHandler(tabId);
    _activeHandler->Activate(*_panel->Content);
}

void CheatsController::LeaveTab() {
    // Clears both fields before the handler is called, so that a call back into this method finds
    // no tab to leave.
    if (const auto left = std::exchange(_selectedTabId, std::nullopt)) {
        Mark(*left, false);
    }
    if (const auto handler = std::exchange(_activeHandler, nullptr)) {
        handler->Deactivate();
    }
    if (_panel) {
        // Goes through a copy, because destroying a child may change the list.
        for (const auto& child : std::vector(_panel->Content->Children())) {
            Destroy(child.get());
        }
    }
}

void CheatsController::Mark(const std::string& tabId, bool isActive) {
    const auto button = _tabButtons.find(tabId);
    // The button of an unregistered tab is gone before LeaveTab() unmarks it.
    if (button != _tabButtons.end() && button->second) {
        CheatElements::MarkTab(*button->second, isActive);
    }
}

}  // namespace Kavo::Core
