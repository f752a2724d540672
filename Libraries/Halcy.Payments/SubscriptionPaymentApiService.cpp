#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"

namespace Halcy::Payments::SubscriptionPaymentService {

namespace {

struct SubscriptionDto {
    std::int64_t ExpirationTsMillis = 0;
    std::string MerchantType;
    bool Renewable = false;
    std::string ProductId;
    std::string SubscriptionPlanId;
    std::string RenewalPeriod;
};
BOOST_DESCRIBE_STRUCT(SubscriptionDto, (),
                      (ExpirationTsMillis, MerchantType, Renewable, ProductId, SubscriptionPlanId, RenewalPeriod))

struct ProductDto {
    std::string ProductId;
    std::string RenewalPeriod;
};
BOOST_DESCRIBE_STRUCT(ProductDto, (), (ProductId, RenewalPeriod))

struct SubscriptionPlanDto {
    std::string Id;
    std::int32_t Level = 0;
    std::vector<ProductDto> Products;
};
BOOST_DESCRIBE_STRUCT(SubscriptionPlanDto, (), (Id, Level, Products))

struct SubscriptionStateResponseDto {
    bool TrialUsed = false;
    std::optional<SubscriptionDto> CurrentSubscription;
    std::vector<SubscriptionPlanDto> AvailableSubscriptionPlans;
};
BOOST_DESCRIBE_STRUCT(SubscriptionStateResponseDto, (), (TrialUsed, CurrentSubscription, AvailableSubscriptionPlans))

Subscription FromDto(SubscriptionDto dto) {
    const auto expiration = std::clamp(std::chrono::milliseconds(dto.ExpirationTsMillis),
                                       std::chrono::ceil<std::chrono::milliseconds>(SmallestTime.time_since_epoch()),
                                       std::chrono::floor<std::chrono::milliseconds>(LargestTime.time_since_epoch()));
    return {.ExpirationDateTime = UtcTime(expiration),
            .MerchantType = std::move(dto.MerchantType),
            .ProductId = std::move(dto.ProductId),
            .SubscriptionPlanId = std::move(dto.SubscriptionPlanId),
            .Renewable = dto.Renewable,
            .RenewalPeriod = IsoPeriodConverter::PeriodToTimeSpan(dto.RenewalPeriod)};
}

SubscriptionPlan FromDto(SubscriptionPlanDto dto) {
    SubscriptionPlan plan{.Id = std::move(dto.Id), .Level = dto.Level};
    for (auto& product : dto.Products) {
        plan.Products.push_back(
            {std::move(product.ProductId), IsoPeriodConverter::PeriodToTimeSpan(product.RenewalPeriod)});
    }
    return plan;
}

}  // namespace

Task<SubscriptionsState> SubscriptionPaymentApiService::GetSubscriptionsState(std::string merchantType,
                                                                              CancellationToken token) {
    auto answer = co_await GetAnswerAsync<SubscriptionStateResponseDto>(
        Get(CompleteUrl("subscriptions-service/public/subscriptions/state"), {{"merchantType", merchantType}}),
        std::move(token));
    SubscriptionsState state{.MerchantType = std::move(merchantType), .IsTrialUsed = answer.TrialUsed};
    if (answer.CurrentSubscription) {
        state.CurrentSubscription = FromDto(std::move(*answer.CurrentSubscription));
    }
    for (auto& plan : answer.AvailableSubscriptionPlans) {
        state.AvailableSubscriptionPlans.push_back(FromDto(std::move(plan)));
    }
    co_return state;
}

}  // namespace Halcy::Payments::SubscriptionPaymentService
