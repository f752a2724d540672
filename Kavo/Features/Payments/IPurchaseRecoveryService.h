#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Features::Payments {

// Purchases that were paid for, but not handed out: the game was closed meanwhile, say.
class IPurchaseRecoveryService {
public:
    // Hands out what was bought. The purchase counts as credited when it returns true, and is stored with what it did.
    using RewardsHandler =
        std::function<bool(const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket)>;

    virtual ~IPurchaseRecoveryService() = default;
    // Ends when each has been tried.
    virtual Task<> RecoverAsync(RewardsHandler handleRewards, CancellationToken token) = 0;
};

// Nothing can be bought yet.
class NoPurchases final : public Object, public IPurchaseRecoveryService {
public:
    Task<> RecoverAsync(RewardsHandler, CancellationToken) override { return ReadyTask(); }
};

}  // namespace Kavo::Features::Payments
