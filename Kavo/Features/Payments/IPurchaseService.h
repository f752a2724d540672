#pragma once

#include "Kavo/Features/Payments/PurchaseData.h"

namespace Kavo::Features::Payments {

enum class PurchaseResultStatus : std::int32_t { Success, Cancelled, Failed, WillBeRecovered, ContactSupport };
BOOST_DESCRIBE_ENUM(PurchaseResultStatus, Success, Cancelled, Failed, WillBeRecovered, ContactSupport)

struct PurchaseResultData {
    PurchaseResultStatus Status = PurchaseResultStatus::Success;
    // Empty if the purchase succeeded or was cancelled.
    std::string Error;

    bool IsSuccess() const { return Status == PurchaseResultStatus::Success; }
};

// Published on the app's event bus when the player has paid, or will pay, but doesn't have the product yet. The
// recovery will find the purchase.
struct PurchaseUnfinishedEvent {};

// Buys for money, one product at a time. Main thread only.
class IPurchaseService {
public:
    virtual ~IPurchaseService() = default;
    // Never throws: cancellations and errors are results, too. After a success, the handler may not have been called:
    // the recovery can find the new purchase first, and hand it out.
    virtual Task<PurchaseResultData> PurchaseAsync(PurchaseData data, RewardsHandler handleRewards,
                                                   CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Payments
