/*
 * Runs the rating popup from the stars to its result: low ratings lead to a feedback form, high
 * ones to the store's review and then a thank-you. Each step is awaited before the next begins,
 * and the choices made are tracked.
 */
#include "Kavo/Features/RateUs/RateUsPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/RateUs/Views/RateUsPopupView.h"

namespace Kavo::Features::RateUs {

static constexpr auto viewKey = "Kavo/Features/RateUs/Content/kavo-ui-popup-rateus";

Task<> RateUsPopupController::FlowAsync(CancellationToken token) {
    const auto view = co_await LoadViewAsync<RateUsPopupView>(viewKey, _placeholder->PopupsContainer, token);
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await view->Rating()->ShowAsync(token);
    // 0 stars means that the player closed the popup without rating.
    RateUsPopupResult result{.Stars = co_await view->Rating()->WaitForRatingAsync(token)};
    Track(result.Stars > 0 ? UiButtons::Submit : UiButtons::Close);
    if (result.Stars > 0) {
        co_await view->Rating()->HideAsync(token);
        // With a threshold of 4, 3 stars ask for feedback and 4 go to the store.
        if (result.Stars < Args().RatingThreshold) {
            co_await view->Feedback()->ShowAsync(token);
            const auto feedback = co_await view->Feedback()->WaitForFeedbackAsync(token);
            Track(feedback ? UiButtons::Submit : UiButtons::Decline);
            // Declining gives an empty text, so the result alone doesn't tell it from an empty
            // answer.
            result.FeedbackText = feedback.value_or("");
        } else {
            co_await _storeReview->RequestReviewAsync(token);
            co_await view->ThankYou()->ShowAsync(token);
            co_await view->ThankYou()->WaitForCloseAsync(token);
            Track(UiButtons::Close);
        }
    }
    Close(result);
}

void RateUsPopupController::Track(const char* button) const {
    _analytics->TrackAction(UiScreens::RateUsPopup, button);
}

}  // namespace Kavo::Features::RateUs
