#pragma once

#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/RulesPopup/RulesPopupController.h"

// What a room explains before its first round: each new thing of the game once.
namespace Kavo::Features::Lobby {

struct FtueBingoRules {
    std::string FtueStepKey;
    std::string DefinitionAssetPath;
};

class IFtueBingoRulesSelector {
public:
    virtual ~IFtueBingoRulesSelector() = default;
    // Empty when the room has nothing new to tell.
    virtual std::optional<FtueBingoRules> TryGetRulesToShow(int roomNumber) const = 0;
};

class FtueBingoRulesProvider final : public Object, public IFtueBingoRulesSelector {
public:
    FtueBingoRulesProvider(Ref<Room::IRoomConfigsService> rooms, Ref<Ftue::IFtueProgressService> progress)
        : _rooms(std::move(rooms)), _progress(std::move(progress)) {}
    std::optional<FtueBingoRules> TryGetRulesToShow(int roomNumber) const override;

private:
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Ftue::IFtueProgressService> _progress;
};

class IBcsRulesPopupClosingHandler {
public:
    virtual ~IBcsRulesPopupClosingHandler() = default;
    virtual Task<> HandleClosingAsync(CancellationToken token) = 0;
};

// Starts the transition into the round before the rules are gone, so that the lobby isn't seen in between.
class BcsRulesPopupClosingHandler final : public Object, public IBcsRulesPopupClosingHandler {
public:
    explicit BcsRulesPopupClosingHandler(Ref<IAnimationMediator> animations) : _animations(std::move(animations)) {}
    Task<> HandleClosingAsync(CancellationToken token) override;

private:
    Ref<IAnimationMediator> _animations;
};

class BcsRulesPopupController final : public RulesPopup::RulesPopupController {
public:
    BcsRulesPopupController(Ref<UIPlaceholder> placeholder, Ref<ITimerService> timers,
                            Ref<IUiAnalyticsTracker> analytics,
                            std::vector<Ref<IBcsRulesPopupClosingHandler>> closingHandlers)
        : RulesPopupController(std::move(placeholder), std::move(timers), std::move(analytics)),
          _closingHandlers(std::move(closingHandlers)) {}

private:
    Task<> OnClosedAsync(CancellationToken token) override;

    std::vector<Ref<IBcsRulesPopupClosingHandler>> _closingHandlers;
};

struct FtueBingoRulesInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Lobby
