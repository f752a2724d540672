#pragma once

#include "Libraries/Halcy.Payments/PaymentsApiBase.h"

namespace Halcy::Payments::SubscriptionPaymentService {

// A subscription that the player has.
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

// A plan. Of two plans, the one with the higher level offers more.
struct SubscriptionPlan {
    std::string Id;
    std::int32_t Level = 0;
    std::vector<SubscriptionProduct> Products;
};

struct SubscriptionsState {
    // The store whose subscriptions these are.
    std::string MerchantType;
    bool IsTrialUsed = false;
    std::optional<Subscription> CurrentSubscription;
    std::vector<SubscriptionPlan> AvailableSubscriptionPlans;
};

// The client of the service that knows the player's subscriptions in a store, and the plans that there are.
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

// The length of a period such as "P1M". A year counts as 365 days, a month as 30. An unreadable period gives zero.
TimeSpan PeriodToTimeSpan(std::string_view period);

}  // namespace Halcy::Payments::IsoPeriodConverter
