#pragma once

#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Lobby {

// Flies what the last round has earned to the counters.
class LobbyRewardingAnimateCommand final : public Object {
public:
    LobbyRewardingAnimateCommand(Ref<SkuSystem::IPendingBalanceService> pending, Ref<IFlyingSkuBatchCommand> flights)
        : _pending(std::move(pending)), _flights(std::move(flights)) {}

    Task<> ExecuteAsync(CancellationToken token);

private:
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<IFlyingSkuBatchCommand> _flights;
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
