/*
 * Declares the lobby's bottom panel: the tabs, the interface through which a controller reads and
 * sets the selection, and the place in the leagues tab where flying tokens land. The selection has
 * no field of its own, as it is read from the toggles. Only a selection by the player raises
 * TabSelected.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Features::Lobby {

// The values index the array from Toggles(), so both must keep the same order.
enum class LobbyTab : std::uint8_t { Home, Store, Friends, Album, Leagues };
BOOST_DESCRIBE_ENUM(LobbyTab, Home, Store, Friends, Album, Leagues)

class ILobbyBottomPanelView {
public:
    virtual ~ILobbyBottomPanelView() = default;
    // Raised when the player selects a tab.
    virtual Event<LobbyTab>& TabSelected() = 0;
    virtual Handle<SkuSystem::IFlyingSkuTargetWidgetView> LeaguesSkuTarget() const = 0;
    // Home if no toggle is on.
    virtual LobbyTab SelectedTab() const = 0;
    // Doesn't raise TabSelected.
    virtual void SetSelectedTab(LobbyTab tab) = 0;
};

// The place in a tab to which league tokens fly.
class LobbyTabSkuTargetView : public Component, public SkuSystem::IFlyingSkuTargetWidgetView {
public:
    Handle<RectTransform> SkuAnchor() const override { return &OwnTransform(); }
    void Bounce() override;
    // Each item restarts the bounce, and the end of the whole flight adds a last one.
    void PlayItemReceivedReactAnimation() override { Bounce(); }
    void PlayAllItemsCompletedAnimation() override { Bounce(); }

    void OnCreated() override;
    void OnDisabled() override;

private:
    // Replaced in OnCreated() by the scale that the object has then, to which each bounce returns.
    Vector3 _initialScale{1, 1, 1};
    Tween _bounceTween;

    BOOST_DESCRIBE_CLASS(LobbyTabSkuTargetView, (Component), (), (), ())
};

class LobbyBottomPanelView : public Component, public ILobbyBottomPanelView {
public:
    Event<LobbyTab>& TabSelected() override { return _tabSelected; }
    Handle<SkuSystem::IFlyingSkuTargetWidgetView> LeaguesSkuTarget() const override { return _leaguesSkuTarget; }
    LobbyTab SelectedTab() const override;
    void SetSelectedTab(LobbyTab tab) override;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    // In the order of LobbyTab: index 1 is the store's toggle, as LobbyTab::Store is 1. A new tab
    // needs an enumerator, a field and a larger array.
    std::array<Handle<StatefulToggle>, 5> Toggles() const {
        return {_homeTab, _storeTab, _friendsTab, _albumTab, _leaguesTab};
    }
    void OnToggleValueChanged(LobbyTab tab, bool isOn);

    Handle<StatefulToggle> _homeTab;
    Handle<StatefulToggle> _storeTab;
    Handle<StatefulToggle> _friendsTab;
    Handle<StatefulToggle> _albumTab;
    Handle<StatefulToggle> _leaguesTab;
    Handle<LobbyTabSkuTargetView> _leaguesSkuTarget;
    std::vector<Subscription> _subscriptions;
    // True only while SetSelectedTab() runs, when OnToggleValueChanged() must stay silent.
    bool _isSettingSelectedTab = false;
    Event<LobbyTab> _tabSelected;

    BOOST_DESCRIBE_CLASS(LobbyBottomPanelView, (Component), (), (),
                         (_homeTab, _storeTab, _friendsTab, _albumTab, _leaguesTab, _leaguesSkuTarget))
};

}  // namespace Kavo::Features::Lobby
