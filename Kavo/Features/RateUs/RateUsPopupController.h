#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/RateUs/INativeStoreReviewService.h"

namespace Kavo::Features::RateUs {

struct RateUsPopupArguments {
    std::int32_t RatingThreshold = 0;
    bool operator==(const RateUsPopupArguments&) const = default;
};

struct RateUsPopupResult {
    // 0 if the player gave none.
    std::int32_t Stars = 0;
    std::string FeedbackText;
};

// Asks the player for stars. Many lead to the store's review and a thank-you, few to a question for the reason.
class RateUsPopupController final : public SuspendableViewController<RateUsPopupArguments, RateUsPopupResult> {
public:
    RateUsPopupController(Ref<UIPlaceholder> placeholder, Ref<INativeStoreReviewService> storeReview,
                          Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _storeReview(std::move(storeReview)),
          _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void Track(const char* button) const;

    const Ref<UIPlaceholder> _placeholder;
    const Ref<INativeStoreReviewService> _storeReview;
    const Ref<IUiAnalyticsTracker> _analytics;
};

}  // namespace Kavo::Features::RateUs
