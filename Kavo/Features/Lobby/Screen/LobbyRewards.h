#pragma once

#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Lobby {

// Flies to the counters what the player has earned elsewhere.
class LobbyRewardingAnimateCommand final : public Object {
public:
    LobbyRewardingAnimateCommand(Ref<SkuSystem::IPendingBalanceService> pending, Ref<IFlyingSkuBatchCommand> flights,
                                 Ref<IPendingRewardAnimations> queue)
        : _pending(std::move(pending)), _flights(std::move(flights)), _queue(std::move(queue)) {}

    // In the last round.
    Task<> ExecuteAsync(CancellationToken token);
    // From features that left it for the lobby.
    Task<> RunPendingAsync(CancellationToken token);

private:
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<IFlyingSkuBatchCommand> _flights;
    Ref<IPendingRewardAnimations> _queue;
};

// Lets others run what follows a round, on the lobby that is shown. Does nothing without one.
class LobbyPostRoundFlowTrigger final : public Object {
public:
    using Handler = std::function<Task<>()>;
    void SetHandler(Handler handler) { _handler = std::move(handler); }
    void ClearHandler() { _handler = nullptr; }
    Task<> ExecuteAsync() const { return _handler ? _handler() : ReadyTask(); }

private:
    Handler _handler;
};

// Lets others show the rewards that wait to be claimed.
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
