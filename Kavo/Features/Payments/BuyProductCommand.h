/*
 * Declares the command that takes a payment, grants the rewards and shows how it went.
 * ExecuteAsync holds the lobby's gate for the whole run, picks one of the two ways to pay, and
 * waits for the claim or the notice before it returns the result. Claims take turns through a lock
 * in the object, so this works only among callers that share one instance.
 */
#pragma once

#include "Base/AsyncLock.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Presentation/PopupOverlayManager.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"
#include "Kavo/Features/Payments/IBuyProductCommand.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Payments {

class BuyProductCommand final : public Object, public IBuyProductCommand {
public:
    BuyProductCommand(Ref<IPurchaseService> purchases, Ref<IPopupOverlayManager> overlays,
                      Ref<IShowPopupControllerCommand> showPopup, Ref<Lobby::IShowPageCommand> pages,
                      Ref<IPresentationChain> chain, Ref<IKeyValueStorage> storage,
                      Ref<SkuSystem::IPendingBalanceService> pending, Ref<Lobby::ILobbyGate> gate)
        : _purchases(std::move(purchases)),
          _overlays(std::move(overlays)),
          _showPopup(std::move(showPopup)),
          _pages(std::move(pages)),
          _chain(std::move(chain)),
          _storage(std::move(storage)),
          _pending(std::move(pending)),
          _gate(std::move(gate)) {}

    Task<BuyProductResult> ExecuteAsync(BuyProductRequest request, CancellationToken token) override;

private:
    // Pays, grants and commits without a wait in between, so nothing else on this thread runs
    // within the transaction.
    BuyProductResult PayWithBalance(const BuyProductRequest& request) const;
    // The coroutines take the request by value, since a reference might not outlive their waits.
    Task<BuyProductResult> PayWithMoneyAsync(BuyProductRequest request, Backdrop backdrop, CancellationToken token);
    // `title` and `message` are keys of the `Common` texts. They are passed as plain pointers, so
    // they should be literals.
    Task<> ShowNoticeAsync(const char* title, const char* message, CancellationToken token);
    Task<> ShowClaimAsync(std::string rewardId, BuyProductRequest request, CancellationToken token);
    Task<> ShowClaimOverHomeAsync(std::string rewardId, BuyProductRequest request, CancellationToken token);

    Ref<IPurchaseService> _purchases;
    Ref<IPopupOverlayManager> _overlays;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<Lobby::IShowPageCommand> _pages;
    Ref<IPresentationChain> _chain;
    // Has to be the storage to which TryPay and GrantRewards write; otherwise the transaction
    // wouldn't cover them.
    Ref<IKeyValueStorage> _storage;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<Lobby::ILobbyGate> _gate;
    // Claims take turns: each goes to the lobby and back, and another one would interrupt that.
    AsyncLock _claiming;
};

}  // namespace Kavo::Features::Payments
