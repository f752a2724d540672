#pragma once

#include "Base/AsyncLock.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Payments/IPurchaseRecoveryService.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Lobby {

// Gives the player what he has bought in purchases that were interrupted: at once in his balances, and then, when
// nothing else goes on, with a popup for each. It looks for them as long as the lobby lasts, less and less often, but
// sooner again after a purchase that stays unfinished: a player without coins can only wait here. Its argument cancels
// the flights of the rewards.
class PurchaseRecoveryController final : public ControllerWithResultBase<CancellationToken> {
public:
    PurchaseRecoveryController(Ref<Payments::IPurchaseRecoveryService> purchases,
                               Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IPendingBalanceService> pending,
                               Ref<SkuSystem::IRewardClaimService> claims, Ref<SkuSystem::IBalanceContext> context,
                               Ref<IShowPopupControllerCommand> showPopup, Ref<ILoginStateProvider> login,
                               Ref<IKeyValueStorage> storage, Ref<IEventBus> events)
        : _purchases(std::move(purchases)),
          _rewards(std::move(rewards)),
          _pending(std::move(pending)),
          _claims(std::move(claims)),
          _context(std::move(context)),
          _showPopup(std::move(showPopup)),
          _login(std::move(login)),
          _storage(std::move(storage)),
          _events(std::move(events)) {}

private:
    static constexpr double FirstPauseSeconds = 10;

    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnUnfinished(const Payments::PurchaseUnfinishedEvent&);
    // Waits until it is time to look again. Each pause is twice as long as the one before.
    Task<> PauseAsync(CancellationToken token);
    // Looks for interrupted purchases once. Ends when the player has seen what they brought.
    Task<> RecoverAsync(CancellationToken token);
    void Grant(const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket);

    Ref<Payments::IPurchaseRecoveryService> _purchases;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<SkuSystem::IRewardClaimService> _claims;
    Ref<SkuSystem::IBalanceContext> _context;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<ILoginStateProvider> _login;
    Ref<IKeyValueStorage> _storage;
    Ref<IEventBus> _events;
    CancellationSource _pause;
    double _pauseSeconds = FirstPauseSeconds;
    std::vector<std::string> _granted;  // rewards that are paid, but not shown yet
};

}  // namespace Kavo::Features::Lobby
