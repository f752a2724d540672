#pragma once

#include "Libraries/Halcy.Payments/PaymentsApiBase.h"

namespace Halcy::Payments::SubscriptionPaymentService {

// One that the player has.
struct Subscription {
    UtcTime ExpirationDateTime;
    std::string MerchantType;
    std::string ProductId;
    std::string SubscriptionPlanId;
    bool Renewable = false;
    TimeSpan RenewalPeriod{};
};

struct SubscriptionProduct {
    std::string ProductId;
    TimeSpan RenewalPeriod{};
};

// Of two plans the one with the higher level offers more.
struct SubscriptionPlan {
    std::string Id;
    std::int32_t Level = 0;
    std::vector<SubscriptionProduct> Products;
};

struct SubscriptionsState {
    // That was asked for.
    std::string MerchantType;
    bool IsTrialUsed = false;
    std::optional<Subscription> CurrentSubscription;
    std::vector<SubscriptionPlan> AvailableSubscriptionPlans;
};

// What a player has subscribed to with a store, and what he may.
class ISubscriptionPaymentApiService {
public:
    virtual ~ISubscriptionPaymentApiService() = default;
    virtual Task<SubscriptionsState> GetSubscriptionsState(std::string merchantType, CancellationToken token) = 0;
};

class SubscriptionPaymentApiService final : public PaymentsApiBase, public ISubscriptionPaymentApiService {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<SubscriptionsState> GetSubscriptionsState(std::string merchantType, CancellationToken token) override;
};

}  // namespace Halcy::Payments::SubscriptionPaymentService

namespace Halcy::Payments::IsoPeriodConverter {

// "P1M" in days: a year counts 365, a month 30. What can't be read is zero.
TimeSpan PeriodToTimeSpan(std::string_view period);

}  // namespace Halcy::Payments::IsoPeriodConverter
