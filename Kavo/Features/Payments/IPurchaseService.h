#pragma once

#include "Kavo/Features/Payments/PurchaseData.h"

namespace Kavo::Features::Payments {

enum class PurchaseResultStatus : std::int32_t { Success, Cancelled, Failed, WillBeRecovered, ContactSupport };
BOOST_DESCRIBE_ENUM(PurchaseResultStatus, Success, Cancelled, Failed, WillBeRecovered, ContactSupport)

struct PurchaseResultData {
    PurchaseResultStatus Status = PurchaseResultStatus::Success;
    // Unless it succeeded or was cancelled.
    std::string Error;

    bool IsSuccess() const { return Status == PurchaseResultStatus::Success; }
};

// On the app's event bus: somebody has paid, or will, and doesn't have it yet. The recovery finds it.
struct PurchaseUnfinishedEvent {};

// Buys for money, one product at a time. Main thread only.
class IPurchaseService {
public:
    virtual ~IPurchaseService() = default;
    // Never fails: cancellations and errors are results, too. A success may have handed out nothing, when the purchase
    // was one that had been handed out before.
    virtual Task<PurchaseResultData> PurchaseAsync(PurchaseData data, RewardsHandler handleRewards,
                                                   CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Payments
