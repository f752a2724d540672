#pragma once

#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/Momentum/IMomentumPostRoundPresenter.h"
#include "Kavo/Features/Quest/IQuestProgressAnimator.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Lobby {

// Flies to the counters what the player has earned elsewhere.
class LobbyRewardingAnimateCommand final : public Object {
public:
    LobbyRewardingAnimateCommand(Ref<SkuSystem::IPendingBalanceService> pending, Ref<IFlyingSkuBatchCommand> flights,
                                 Ref<IPendingRewardAnimations> queue)
        : _pending(std::move(pending)), _flights(std::move(flights)), _queue(std::move(queue)) {}

    // Flies what the last round has brought.
    Task<> ExecuteAsync(CancellationToken token);
    // Lets the counters show what the last round has brought, without flights.
    void Skip();
    // Flies the rewards that features have left for the lobby.
    Task<> RunPendingAsync(CancellationToken token);

private:
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<IFlyingSkuBatchCommand> _flights;
    Ref<IPendingRewardAnimations> _queue;
};

// Shows what a round has brought, one thing after the other. Quests and momentum are left out in a game without them.
class LobbyRoundPlayback final : public Object {
public:
    LobbyRoundPlayback(Ref<LobbyRewardingAnimateCommand> rewards, Ref<IInputBlockOverlay> input,
                       Optional<Quest::IQuestProgressAnimator> quests,
                       Optional<Momentum::IMomentumPostRoundPresenter> momentum)
        : _rewards(std::move(rewards)),
          _input(std::move(input)),
          _quests(std::move(quests)),
          _momentum(std::move(momentum)) {}

    // Nothing can be tapped meanwhile.
    Task<> FlyRewardsAsync(CancellationToken token);
    // The quests and the momentum popups wait for taps, and see to it themselves that nothing else is tapped.
    Task<> PlayQuestsAsync(Handle<Quest::IDailyQuestBarView> bar, CancellationToken token) {
        return _quests ? _quests->PlayAsync(std::move(bar), std::move(token)) : ReadyTask();
    }
    Task<> ShowMomentumAsync(CancellationToken token) {
        return _momentum ? _momentum->ShowIfPendingAsync(std::move(token)) : ReadyTask();
    }
    // The Postpone… methods are for visits of the lobby that don't play what rounds have brought: the player may have
    // left an earlier visit before its turn. The counters then show the rewards at once.
    void PostponeRewardsAndQuests() {
        _rewards->Skip();
        if (_quests) {
            _quests->Postpone();
        }
    }
    void PostponeMomentum() {
        if (_momentum) {
            _momentum->Postpone();
        }
    }

private:
    Ref<LobbyRewardingAnimateCommand> _rewards;
    Ref<IInputBlockOverlay> _input;
    Optional<Quest::IQuestProgressAnimator> _quests;
    Optional<Momentum::IMomentumPostRoundPresenter> _momentum;
};

// Lets others make the lobby play what follows a round. Does nothing while there is no lobby.
class LobbyPostRoundFlowTrigger final : public Object {
public:
    using Handler = std::function<Task<>()>;
    void SetHandler(Handler handler) { _handler = std::move(handler); }
    void ClearHandler() { _handler = nullptr; }
    Task<> ExecuteAsync() const { return _handler ? _handler() : ReadyTask(); }

private:
    Handler _handler;
};

// Lets others show the rewards that wait to be claimed. Throws while there is no lobby.
class LobbyRewardClaimsTrigger final : public Object {
public:
    using Handler = std::function<Task<>(CancellationToken token)>;
    void SetHandler(Handler handler) { _handler = std::move(handler); }
    void ClearHandler() { _handler = nullptr; }
    Task<> ExecuteAsync(CancellationToken token) const;

private:
    Handler _handler;
};

}  // namespace Kavo::Features::Lobby
