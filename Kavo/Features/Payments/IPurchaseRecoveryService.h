#pragma once

#include "Kavo/Features/Payments/PurchaseData.h"

namespace Kavo::Features::Payments {

// Hands out purchases that were paid for, but not handed out, for example because the game was closed meanwhile.
class IPurchaseRecoveryService {
public:
    virtual ~IPurchaseRecoveryService() = default;
    // Ends when each of these purchases has been tried.
    virtual Task<> RecoverAsync(RewardsHandler handleRewards, CancellationToken token) = 0;
};

// For features that remember which of their products were bought, such as an offer whose other entries are free
// afterwards. Register the observer under this interface.
class IRecoveredPurchaseObserver {
public:
    virtual ~IRecoveredPurchaseObserver() = default;
    // Called inside the transaction that hands the purchase out.
    virtual void OnPurchaseRecovered(const std::string& productName, std::int64_t transactionTicket) = 0;
};

}  // namespace Kavo::Features::Payments
