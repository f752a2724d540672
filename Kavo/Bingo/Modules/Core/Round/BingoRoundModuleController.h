/*
 * Declares the controller that takes a bingo round from loading to play, with its work cut into
 * small steps. FlowAsync and OnStop are private overrides, so outside callers reach them only
 * through the base class. LoadRoundAsync yields the round's model, which BuildCardsAsync and
 * StartRound take, while the charge and its return need just the round's id. Every step that can
 * be awaited takes a CancellationToken. Apart from the services handed in, the object's own state
 * is the cards and the cost data in _paid.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"
#include "Kavo/Bingo/Modules/Core/Round/RoundCompletionService.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/IPreRoundTask.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundIntroController.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowContext.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/ApplicationPauseTracker.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomCostService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"

namespace Kavo::Bingo::Round {

// Begins the round: loads it, has its cards built, charges for it, and starts it when everybody is ready. What fails
// before the player has paid leads back to the lobby; what fails afterwards is reported, and the round goes on.
class BingoRoundModuleController final : public Room::ModuleControllerBase {
public:
    // Fields are initialised in the order in which the class declares them, not in the order of
    // this list, so a new service belongs at the same place in both. Each argument is taken by
    // value and moved into its field, which leaves the parameter empty: code added to the body has
    // to use the field. _cards and _paid are not passed in and start with their defaults.
    BingoRoundModuleController(Ref<IRoundTimerService> timer, Ref<IRoundRewardsService> rewards,
                               Ref<IRoundCompletionService> completion, Ref<IStartRoundService> startRound,
                               Ref<Room::IRoundExitService> exitService, Ref<RoundStartDataService> startData,
                               Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IBingoRoundInfoProvider> infoProvider,
                               Ref<Features::Room::IRoomProgressService> progress,
                               Ref<Features::Room::IRoomConfigsService> configs,
                               Ref<Features::Room::IRoomCostService> cost,
                               Ref<Features::SkuSystem::IBalanceContext> balanceContext, Ref<IKeyValueStorage> storage,
                               std::vector<Ref<IPreRoundTask>> preRoundTasks, Ref<IAnimationMediator> animations,
                               Ref<RoundStartFlowContext> startFlow, Ref<Room::IRoomLayoutView> roomLayoutView,
                               Ref<BingoCards::CardsAnimatorProvider> cardsAnimator,
                               Ref<AppPauseDurationTracker> pauses, Ref<IClock> clock, Ref<IEventBus> events)
        : _timer(std::move(timer)),
          _rewards(std::move(rewards)),
          _completion(std::move(completion)),
          _startRound(std::move(startRound)),
          _exitService(std::move(exitService)),
          _startData(std::move(startData)),
          _roomEventBus(std::move(roomEventBus)),
          _infoProvider(std::move(infoProvider)),
          _progress(std::move(progress)),
          _configs(std::move(configs)),
          _cost(std::move(cost)),
          _balanceContext(std::move(balanceContext)),
          _storage(std::move(storage)),
          _preRoundTasks(std::move(preRoundTasks)),
          _animations(std::move(animations)),
          _startFlow(std::move(startFlow)),
          _roomLayoutView(std::move(roomLayoutView)),
          _cardsAnimator(std::move(cardsAnimator)),
          _pauses(std::move(pauses)),
          _clock(std::move(clock)),
          _events(std::move(events)) {}

private:
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    // The caller gets a model it may still change; BuildCardsAsync and StartRound receive it as
    // const.
    Task<Ref<StartRoundDataModel>> LoadRoundAsync(CancellationToken token);
    // Announces the round, and waits for its cards.
    Task<> BuildCardsAsync(Ref<const StartRoundDataModel> round, CancellationToken token);
    // Returns false if the player can't pay.
    bool RecordAndCharge(const std::string& roundId);
    // Takes just the start timestamp, in 64 bits, and not the whole model.
    Task<> PrepareAsync(std::int64_t startRoundTs, CancellationToken token);
    Task<> HideTransitionAsync(CancellationToken token);
    // Returns nothing to await, although it takes a token: the caller can't wait here for an
    // animation to end, only cancel through the token.
    void ShowRoom(bool animate, CancellationToken token);
    Task<> RunPreRoundTasksAsync(CancellationToken token);
    // Runs without suspending and can't be cancelled midway, since it is no Task and takes no
    // token. The model is borrowed for the call.
    void StartRound(const StartRoundDataModel& round);
    // The amount is not a parameter, so it has to come from state kept outside this call.
    void GiveBackPrice(const std::string& roundId);

    Ref<IRoundTimerService> _timer;
    Ref<IRoundRewardsService> _rewards;
    Ref<IRoundCompletionService> _completion;
    Ref<IStartRoundService> _startRound;
    Ref<Room::IRoundExitService> _exitService;
    Ref<RoundStartDataService> _startData;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IBingoRoundInfoProvider> _infoProvider;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<Features::Room::IRoomConfigsService> _configs;
    Ref<Features::Room::IRoomCostService> _cost;
    Ref<Features::SkuSystem::IBalanceContext> _balanceContext;
    Ref<IKeyValueStorage> _storage;
    std::vector<Ref<IPreRoundTask>> _preRoundTasks;
    Ref<IAnimationMediator> _animations;
    Ref<RoundStartFlowContext> _startFlow;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<BingoCards::CardsAnimatorProvider> _cardsAnimator;
    Ref<AppPauseDurationTracker> _pauses;
    Ref<IClock> _clock;
    Ref<IEventBus> _events;
    // Empty until the flow has cards; the constructor doesn't fill it.
    std::vector<Ref<BingoCards::IBingoCard>> _cards;
    Features::Room::RoomCostData _paid;
};

}  // namespace Kavo::Bingo::Round
