#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Canvas.h"

#include "Kavo/Core/CheatSystem/CheatsTabRegistry.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Core/UI/Layout/AspectRatioConstrain.h"

namespace Kavo::Core {

// The developers' panel on a canvas of its own, above all others. It takes taps also while all input is blocked: it is
// needed most when a flow hangs.
class CheatsPanelView : public Component {
public:
    // The parent of all that is seen of the panel.
    Handle<RectTransform> Window;
    Handle<SceneObject> TabHeaders;
    Handle<SceneObject> Content;
    Handle<Button> CloseButton;

private:
    BOOST_DESCRIBE_CLASS(CheatsPanelView, (Component), (Window, TabHeaders, Content, CloseButton), (), ())
};

// Raises Requested when a tester touches with four fingers at once, presses C, or shakes the device sharply.
class CheatsInputListener : public Component {
public:
    Event<> Requested;
    void Update() override;

private:
    bool HasFourNewTouches();
    bool IsShaken();

    std::vector<int> _touches;  // the touches of the frame before
    bool _wasAboveThreshold = false;
    double _cooldownUntil = 0;

    BOOST_DESCRIBE_CLASS(CheatsInputListener, (Component), (), (), ())
};

// Shows the panel with the tabs that are registered at the moment. While the panel is hidden, its tab stays as it is.
class CheatsController final : public Object, public ICheatsVisibilityToggle, public IInitializable {
public:
    CheatsController(Ref<CheatsTabRegistry> registry, Ref<IAspectRatioConstrain> aspectRatio)
        : _registry(std::move(registry)), _aspectRatio(std::move(aspectRatio)) {}

    void ToggleVisibility() override { SetVisible(!_isVisible); }
    void SetVisible(bool isVisible) override;
    void Initialize() override;
    void Dispose() override;

private:
    void FitViewport();
    void OnTabRegistered(const std::string& tabId);
    void OnTabUnregistered(const std::string& tabId);
    void SelectTab(const std::string& tabId);
    void LeaveTab();
    void Mark(const std::string& tabId, bool isActive);

    Ref<CheatsTabRegistry> _registry;
    Ref<IAspectRatioConstrain> _aspectRatio;
    Handle<CheatsPanelView> _panel;
    OrderedMap<std::string, Handle<Button>> _tabButtons;
    bool _isVisible = false;
    std::optional<std::string> _selectedTabId;
    Ref<ICheatsTabHandler> _activeHandler;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Core
