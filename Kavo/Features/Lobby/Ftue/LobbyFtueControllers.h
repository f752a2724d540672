#pragma once

#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Lobby/Ftue/LobbyButtonFtueStep.h"
#include "Kavo/Features/Lobby/Screen/LobbyScreenView.h"

// The lobby's tutorials in a player's first time. They lead him to the island with the stars of his first rounds, and
// back to play.
namespace Kavo::Features::Lobby {

enum class LobbyFtueFirstItemPurchaseResult : std::int32_t {
    Unknown,                  // the player has done this tutorial before
    BuyCardsScreenOpened,     // the island has led him on to the popup before a round
    BuyCardsScreenRequested,  // he has tapped the lobby's PLAY button, which opens that popup
};

class LobbyFtueFirstItemPurchaseController final
    : public ControllerWithResultBase<Handle<ILobbyScreenView>, LobbyFtueFirstItemPurchaseResult> {
public:
    LobbyFtueFirstItemPurchaseController(Ref<Ftue::IFtueProgressService> progress, Ref<ISpotlightManager> spotlight,
                                         Ref<IPointingFinger> finger, Ref<IPresentationChain> chain)
        : _progress(std::move(progress)),
          _step(Make<LobbyButtonFtueStep>(std::move(spotlight), std::move(finger), std::move(chain))) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<Ftue::IFtueProgressService> _progress;
    Ref<LobbyButtonFtueStep> _step;
};

// Leads players to the island whose stars pay for all that is left there.
class LobbyFtueSceneCompletedController final : public ControllerWithResultBase<Handle<ILobbyScreenView>> {
public:
    LobbyFtueSceneCompletedController(Ref<Ftue::IFtueProgressService> progress, Ref<ISpotlightManager> spotlight,
                                      Ref<IPointingFinger> finger, Ref<IPresentationChain> chain)
        : _progress(std::move(progress)),
          _step(Make<LobbyButtonFtueStep>(std::move(spotlight), std::move(finger), std::move(chain))) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<Ftue::IFtueProgressService> _progress;
    Ref<LobbyButtonFtueStep> _step;
};

// What BuyItemPopupFtueSceneCompletedController points at, in the popup where things for the island are bought.
class IBuyAllItemsView {
public:
    virtual ~IBuyAllItemsView() = default;
    virtual Handle<RectTransform> CompleteScenesButtonTransform() const = 0;
    virtual Handle<RectTransform> StarsBalanceWidgetViewTransform() const = 0;
    virtual Handle<RectTransform> PointerFtueSceneCompletedAnchor() const = 0;
    virtual Event<>& CompleteScenesButtonClickedEvent() = 0;
};

// Points at the button that buys everything, until the player taps it or the popup closes.
class BuyItemPopupFtueSceneCompletedController final : public ControllerWithResultBase<Handle<IBuyAllItemsView>> {
public:
    BuyItemPopupFtueSceneCompletedController(Ref<Ftue::IFtueProgressService> progress, Ref<ISpotlightManager> spotlight,
                                             Ref<IPointingFinger> finger)
        : _progress(std::move(progress)), _spotlight(std::move(spotlight)), _finger(std::move(finger)) {}

private:
    void OnStart() override;
    void OnStop() override;
    void OnBought();

    Ref<Ftue::IFtueProgressService> _progress;
    Ref<ISpotlightManager> _spotlight;
    Ref<IPointingFinger> _finger;
    bool _isPointing = false;
};

}  // namespace Kavo::Features::Lobby
