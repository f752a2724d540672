/*
 * Turns taps in the rating popup into results that can be awaited. Picking a star enables the
 * submit button, restarts the filling of the stars and raises StarsSelected, to which the popup
 * view answers with a reaction of the character. Both animations run on their own, and a newer
 * pick cancels the older run.
 */
#include "Kavo/Features/RateUs/Views/RateUsPopupView.h"

namespace Kavo::Features::RateUs {

COMPONENT(RatingStarView);
COMPONENT(RatingSectionView);
COMPONENT(FeedbackSectionView);
COMPONENT(ThankYouSectionView);
COMPONENT(RateUsPopupView);

static const ClassLogger Log("RateUsPopupView");

void RatingSectionView::OnCreated() {
    BaseView::OnCreated();
    _submitRatingButton->Interactable = false;
    for (std::int32_t stars = 1; const auto& star : _stars) {
        star->SetFull(false);
        // The number is captured by value, because the loop goes on counting; the first star in
        // the list stands for 1.
        _clicks.push_back(star->Clicked().Subscribe(this, [stars](RatingSectionView* self) { self->Select(stars); }));
        stars++;
    }
}

void RatingSectionView::Select(std::int32_t stars) {
    _selected = stars;
    _submitRatingButton->Interactable = true;
    // The new source must be in place before its token is read below. Cancelling the old one keeps
    // an earlier fill from lighting more stars: after 5 and then 3, just three end up full.
    std::exchange(_fill, CancellationSource(LifetimeToken())).Cancel();
    Forget(FillStarsAsync(stars, _fill.Token()), Log, _fill.Token());
    StarsSelected.Raise(stars);
}

Task<> RatingSectionView::FillStarsAsync(std::int32_t count, CancellationToken token) {
    for (const auto& star : _stars) {
        star->SetFull(false);
    }
    // The first star fills at once. With a delay of 0.08 seconds, the third follows after 0.16.
    // The count mustn't exceed the number of stars.
    for (std::int32_t i = 0; i < count; i++) {
        if (i > 0) {
            co_await Delay(_starFillDelaySeconds, token);
        }
        _stars[static_cast<std::size_t>(i)]->SetFull(true);
    }
}

Task<std::int32_t> RatingSectionView::WaitForRatingAsync(CancellationToken token) {
    const auto isSubmitted =
        co_await WhenAny(_submitRatingButton->NextClick(token), _closeButton->NextClick(token)) == 0;
    // Submitting needs a picked star, so 0 can't be mistaken for a submitted rating.
    co_return isSubmitted ? _selected : 0;
}

Task<std::optional<std::string>> FeedbackSectionView::WaitForFeedbackAsync(CancellationToken token) {
    const auto isSubmitted =
        co_await WhenAny(_feedbackSubmitButton->NextClick(token), _feedbackDeclineButton->NextClick(token)) == 0;
    // Text submitted empty is still a value, unlike a declined question.
    co_return isSubmitted ? std::optional(_feedbackInput->Text()) : std::nullopt;
}

void RateUsPopupView::OnCreated() {
    BaseView::OnCreated();
    _starsSelected = _rating->StarsSelected.Subscribe(this, &RateUsPopupView::OnStarsSelected);
}

// The character's reactions don't depend on how many stars lead to the store.
void RateUsPopupView::OnStarsSelected(std::int32_t stars) {
    std::exchange(_reaction, CancellationSource(LifetimeToken())).Cancel();
    Forget(_character->PlayAsync(stars < 4    ? "Disagree"
                                 : stars == 4 ? "Midagree"
                                              : "Ecsited",
                                 _reaction.Token()),
           Log, _reaction.Token());
}

}  // namespace Kavo::Features::RateUs
