#pragma once

#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Lobby/Ftue/LobbyButtonFtueStep.h"
#include "Kavo/Features/Lobby/Screen/LobbyScreenView.h"

// The lobby's share in a player's first time: to the island with the stars of the first rounds, and back to play.
namespace Kavo::Features::Lobby {

enum class LobbyFtueFirstItemPurchaseResult : std::int32_t {
    Unknown,                  // the player knows this already
    BuyCardsScreenOpened,     // and has chosen a round there
    BuyCardsScreenRequested,  // by the lobby's own button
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

// For players whose stars pay for all that is left on the island.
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

// What the second of them points at, in the popup where things for the island are bought.
class IBuyAllItemsView {
public:
    virtual ~IBuyAllItemsView() = default;
    virtual Handle<RectTransform> CompleteScenesButtonTransform() const = 0;
    virtual Handle<RectTransform> StarsBalanceWidgetViewTransform() const = 0;
    virtual Handle<RectTransform> PointerFtueSceneCompletedAnchor() const = 0;
    virtual Event<>& CompleteScenesButtonClickedEvent() = 0;
};

// Runs as long as that popup, or until everything is bought there.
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
