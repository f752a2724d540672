#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/ILastChanceConfigurationProvider.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChancePanelView.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialService.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/FreeBoosterFlightTracker.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"

namespace Kavo::Bingo::RoundLastChance {

// Creates the panel when the room opens, and runs the last chance when the round has ended. If an activity fails, the
// others go on, and no failure keeps the round from its results.
class RoundLastChanceModuleController final : public Room::ModuleControllerBase {
public:
    static constexpr double PanelDelaySeconds = 0.4;

    RoundLastChanceModuleController(
        Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Room::IRoomLayoutView> roomLayoutView, Ref<IAssetLoader> assets,
        Ref<Room::IBingoRoomAnimationMediator> animations, Ref<IRoundLastChanceActivitiesProvider> activities,
        Ref<ILastChanceActivityLocksHandler> locks, Ref<ILastChanceAutoCloseTimer> autoCloseTimer,
        Ref<ILastChanceConfigurationProvider> configuration, Ref<ILastChanceActivationsBudget> budget,
        Ref<LastChancePhaseSignal> phase, Ref<Round::IRoundDataService> roundData,
        Ref<Round::IRoundRewardsService> rewards, Ref<Room::IFreeBoosterFlightTracker> flights,
        Optional<Social::ISocialService> social)
        : _roomEventBus(std::move(roomEventBus)),
          _roomLayoutView(std::move(roomLayoutView)),
          _assets(std::move(assets)),
          _animations(std::move(animations)),
          _activities(std::move(activities)),
          _locks(std::move(locks)),
          _autoCloseTimer(std::move(autoCloseTimer)),
          _configuration(std::move(configuration)),
          _budget(std::move(budget)),
          _phase(std::move(phase)),
          _roundData(std::move(roundData)),
          _rewards(std::move(rewards)),
          _flights(std::move(flights)),
          _social(std::move(social)) {}

private:
    void OnStart() override;
    void OnRoundStarted(const Room::RoundStartedEvent&);
    void OnActivityStarted(const Room::LastChanceActivityStartedEvent&);
    void OnActivityEnded(const Room::LastChanceActivityEndedEvent& event);

    Task<> FlowAsync(CancellationToken token) override;
    Task<> PrepareAsync(CancellationToken token);
    Task<> RunAsync(CancellationToken token);
    Task<> RunActivitiesAsync(CancellationToken token);
    Task<> CompleteActivitiesAsync(CancellationToken token);
    void ChangeTopPanel(const CancellationToken& token) const;
    Task<> ShowPanelAsync(CancellationToken token);
    Task<> ReturnPanelAsync(CancellationToken token);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IAssetLoader> _assets;
    Ref<Room::IBingoRoomAnimationMediator> _animations;
    Ref<IRoundLastChanceActivitiesProvider> _activities;
    Ref<ILastChanceActivityLocksHandler> _locks;
    Ref<ILastChanceAutoCloseTimer> _autoCloseTimer;
    Ref<ILastChanceConfigurationProvider> _configuration;
    Ref<ILastChanceActivationsBudget> _budget;
    Ref<LastChancePhaseSignal> _phase;
    Ref<Round::IRoundDataService> _roundData;
    Ref<Round::IRoundRewardsService> _rewards;
    Ref<Room::IFreeBoosterFlightTracker> _flights;
    Optional<Social::ISocialService> _social;
    BingoCards::BingoCardList _cards;
    Handle<RoundLastChancePanelView> _panel;
    std::vector<RoundLastChanceActivity> _ready;  // in the order of their registration
};

}  // namespace Kavo::Bingo::RoundLastChance
