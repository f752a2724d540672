#pragma once

#include "Kavo/Features/Payments/PurchaseData.h"

namespace Kavo::Features::Payments {

// Purchases that were paid for, but not handed out: the game was closed meanwhile, say.
class IPurchaseRecoveryService {
public:
    virtual ~IPurchaseRecoveryService() = default;
    // Ends when each has been tried.
    virtual Task<> RecoverAsync(RewardsHandler handleRewards, CancellationToken token) = 0;
};

// For features that remember what was bought with them, as an offer that gives the rest for free then. Register one
// under this interface.
class IRecoveredPurchaseObserver {
public:
    virtual ~IRecoveredPurchaseObserver() = default;
    // Inside the transaction that hands the purchase out.
    virtual void OnPurchaseRecovered(const std::string& productName, std::int64_t transactionTicket) = 0;
};

}  // namespace Kavo::Features::Payments
