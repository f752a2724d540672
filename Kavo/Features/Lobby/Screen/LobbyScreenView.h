/*
 * Defines what the lobby's controller can ask of its screen, and answers it with widgets. The
 * controller holds only ILobbyScreenView: it subscribes to the clicks, passes containers and child
 * views on to other controllers, and registers the targets that rewards fly to. LobbyScreenView
 * mostly hands out its widget handles for this, so they have to be set before the controller uses
 * it. Its own behaviour is limited to the HUD, which follows the camera's look-around events.
 */
#pragma once

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Features/Lobby/BottomPanel/LobbyBottomPanelView.h"
#include "Kavo/Features/Lobby/Pages/PageTransitionFader.h"
#include "Kavo/Features/Quest/Views/DailyQuestBarView.h"
#include "Kavo/Features/Room/Views/RoomTargetView.h"
#include "Kavo/Features/Saga/ICameraLookAround.h"
#include "Kavo/Features/Saga/Views/SagaButtonView.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"

namespace Kavo::Features::Lobby {

class ILobbyScreenView : public virtual IBaseView {
public:
    virtual Handle<IFtueButtonView> PlayButton() const = 0;
    virtual Event<>& SettingsButtonClickedEvent() = 0;
    virtual Event<>& CoinsBalanceClicked() = 0;
    virtual Event<>& StarsBalanceClicked() = 0;
    virtual Handle<Saga::ISagaButtonView> SagaButton() const = 0;
    virtual Handle<Quest::IDailyQuestBarView> DailyQuestBarView() const = 0;
    virtual Handle<SkuSystem::IFlyingSkuTargetWidgetView> CoinsBalanceSkuTarget() const = 0;
    virtual Handle<SkuSystem::IFlyingSkuTargetWidgetView> StarsBalanceSkuTarget() const = 0;
    virtual Handle<SkuSystem::IFlyingSkuTargetWidgetView> PlayButtonSkuTarget() const = 0;
    virtual Handle<SkuSystem::IFlyingSkuTargetWidgetView> RoomTargetSkuTarget() const = 0;
    virtual Handle<RectTransform> PagesContainer() const = 0;
    virtual Handle<IPageTransitionFader> PageTransitionFader() const = 0;
    virtual Handle<ILobbyBottomPanelView> BottomPanel() const = 0;
    // The buttons in front of the island make way while the player looks around there.
    virtual void SetCameraLookAround(Ref<Saga::ICameraLookAround> lookAround) = 0;
    virtual void HideImmediate() = 0;
};

// The home between rounds: an island, and what the player has and can do around it. Features that only need a place
// there fill a widget of their own, which the template names.
class LobbyScreenView : public BaseView, public ILobbyScreenView {
public:
    Handle<IFtueButtonView> PlayButton() const override { return _playButtonWidgetView; }
    Event<>& SettingsButtonClickedEvent() override { return _settingsButton->Clicked; }
    Event<>& CoinsBalanceClicked() override { return _coinsBalance->Clicked(); }
    Event<>& StarsBalanceClicked() override { return _starBalance->Clicked(); }
    Handle<Saga::ISagaButtonView> SagaButton() const override { return _sagaButtonWidgetView; }
    Handle<Quest::IDailyQuestBarView> DailyQuestBarView() const override { return _dailyQuestBarView; }
    Handle<SkuSystem::IFlyingSkuTargetWidgetView> CoinsBalanceSkuTarget() const override { return _coinsBalance; }
    Handle<SkuSystem::IFlyingSkuTargetWidgetView> StarsBalanceSkuTarget() const override { return _starBalance; }
    Handle<SkuSystem::IFlyingSkuTargetWidgetView> PlayButtonSkuTarget() const override { return _playButtonWidgetView; }
    Handle<SkuSystem::IFlyingSkuTargetWidgetView> RoomTargetSkuTarget() const override {
        return _playButtonWidgetView->RoomTarget();
    }
    Handle<RectTransform> PagesContainer() const override { return _pagesContainer; }
    Handle<IPageTransitionFader> PageTransitionFader() const override { return _pageTransitionFader; }
    Handle<ILobbyBottomPanelView> BottomPanel() const override { return _bottomPanelView; }
    void SetCameraLookAround(Ref<Saga::ICameraLookAround> lookAround) override;
    // Switches the whole object off without an animation, so that nothing of the view is seen
    // until the controller calls ShowAsync.
    void HideImmediate() override { Owner().SetActive(false); }

    // SetCameraLookAround calls this as well, so it may run twice while the view is enabled. The
    // second run replaces the subscriptions of the first.
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void DeconstructHud();
    void ConstructHud();

    // Each balance panel serves twice: it reports taps, and it is where flying items of its kind
    // land.
    Handle<SkuSystem::BalancePanelWidgetView> _coinsBalance;
    Handle<SkuSystem::BalancePanelWidgetView> _starBalance;
    Handle<Saga::SagaButtonView> _sagaButtonWidgetView;
    // Stands behind three getters: the button itself, its SKU target, and the room target that it
    // contains.
    Handle<Room::PlayButtonView> _playButtonWidgetView;
    Handle<Quest::DailyQuestBarView> _dailyQuestBarView;
    Handle<Button> _settingsButton;
    Handle<RectTransform> _pagesContainer;
    Handle<LobbyBottomPanelView> _bottomPanelView;
    Handle<Lobby::PageTransitionFader> _pageTransitionFader;
    // Empty until the controller sets it, and OnEnabled subscribes to nothing before that.
    Ref<Saga::ICameraLookAround> _lookAround;
    // Both are reset in OnDisabled, so a disabled view doesn't start HUD animations.
    Subscription _lookAroundBegan;
    Subscription _lookAroundEnded;

    // The last list names the private members that Boost.Describe makes visible. A new widget
    // handle has to be added there to be found that way. `_lookAround` and the subscriptions are
    // left out, as code sets them at run time.
    BOOST_DESCRIBE_CLASS(LobbyScreenView, (BaseView), (), (),
                         (_coinsBalance, _starBalance, _sagaButtonWidgetView, _playButtonWidgetView, _dailyQuestBarView,
                          _settingsButton, _pagesContainer, _bottomPanelView, _pageTransitionFader))
};

}  // namespace Kavo::Features::Lobby
