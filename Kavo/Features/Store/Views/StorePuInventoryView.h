#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Features/SkuSystem/Views/SkuIconView.h"

namespace Kavo::Features::Store {

// Shows how many of a power-up the player has, or a lock until he has met it.
class StorePuInventoryItemView : public Component {
public:
    SkuId Sku = SkuId::Unknown;

    void SetBalance(int balance);
    void SetLocked(bool isLocked);
    void OnCreated() override;

private:
    Handle<SkuSystem::SkuIconView> _icon;
    Handle<SceneObject> _balance;
    Handle<Label> _balanceText;
    Handle<SceneObject> _lock;

    BOOST_DESCRIBE_CLASS(StorePuInventoryItemView, (Component), (Sku), (), (_icon, _balance, _balanceText, _lock))
};

// A panel at the foot of the store with all power-ups. It slides in and out; its tab stays in reach.
class StorePuInventoryView : public Component, public virtual IView {
public:
    Event<> ToggleClicked;

    const std::vector<Handle<StorePuInventoryItemView>>& Items() const { return _items; }
    void SetVisible(bool isVisible);

    void OnCreated() override;
    void OnDisabled() override;

private:
    void OnToggleClicked() { ToggleClicked.Raise(); }
    void ShowIcons(bool isVisible);
    void HideAtOnce();

    float _hiddenOffsetPixels = 200;
    float _overshootRatio = 0.05f;  // how far the panel overshoots, as a share of _hiddenOffsetPixels
    double _showRiseDurationSeconds = 0.25;
    double _showSpringDurationSeconds = 0.4;
    double _hideDurationSeconds = 0.2;
    std::vector<Handle<StorePuInventoryItemView>> _items;
    Handle<Button> _expandButton;
    Handle<SceneObject> _expandIcon;
    Handle<SceneObject> _collapseIcon;

    float _shownY = 0;
    bool _isVisible = false;
    Tween _animation;
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(StorePuInventoryView, (Component), (), (),
                         (_hiddenOffsetPixels, _overshootRatio, _showRiseDurationSeconds, _showSpringDurationSeconds,
                          _hideDurationSeconds, _items, _expandButton, _expandIcon, _collapseIcon))
};

}  // namespace Kavo::Features::Store
