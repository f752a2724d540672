/*
 * Declares the rating popup's view and its three sections. Each section offers a task that ends
 * with the player's choice there, so the caller can await one after another and decide from the
 * result which comes next. The views don't make that decision themselves. The popup view only
 * links the first section to the character, which reacts to a star as soon as it is picked, before
 * anything is submitted.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/TextInput.h"

#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::RateUs {

class RatingStarView : public Component {
public:
    Event<>& Clicked() const { return _ratingButton->Clicked; }
    // The full star is an object of its own that is switched on or off; the button stays as it is.
    void SetFull(bool isFull) { _fullStar->SetActive(isFull); }

private:
    Handle<Button> _ratingButton;
    Handle<SceneObject> _fullStar;

    BOOST_DESCRIBE_CLASS(RatingStarView, (Component), (), (), (_ratingButton, _fullStar))
};

// The popup has three sections, one at a time: for the stars, for the reason if they are few, and to say thank you.
class RatingSectionView : public BaseView {
public:
    // Raised with 1 for the first star, at each tap, even if the same star is tapped again.
    Event<std::int32_t> StarsSelected;

    // 0 when the popup is closed.
    Task<std::int32_t> WaitForRatingAsync(CancellationToken token);

    void OnCreated() override;

private:
    void Select(std::int32_t stars);
    Task<> FillStarsAsync(std::int32_t count, CancellationToken token);

    Handle<Button> _closeButton;
    // The order matters: a star's position in the list decides its rating.
    std::vector<Handle<RatingStarView>> _stars;
    Handle<Button> _submitRatingButton;
    float _starFillDelaySeconds = 0.08f;

    // 0 until a star is tapped.
    std::int32_t _selected = 0;
    // Belongs to the latest fill; replaced at each pick.
    CancellationSource _fill;
    // A subscription ends when it is destroyed, so these are kept as long as the view.
    std::vector<Subscription> _clicks;

    BOOST_DESCRIBE_CLASS(RatingSectionView, (BaseView), (), (),
                         (_closeButton, _stars, _submitRatingButton, _starFillDelaySeconds))
};

class FeedbackSectionView : public BaseView {
public:
    // Empty when the player declines.
    Task<std::optional<std::string>> WaitForFeedbackAsync(CancellationToken token);

private:
    Handle<TextInput> _feedbackInput;
    Handle<Button> _feedbackSubmitButton;
    Handle<Button> _feedbackDeclineButton;

    BOOST_DESCRIBE_CLASS(FeedbackSectionView, (BaseView), (), (),
                         (_feedbackInput, _feedbackSubmitButton, _feedbackDeclineButton))
};

class ThankYouSectionView : public BaseView {
public:
    // Waits for the click but doesn't hide the section.
    Task<> WaitForCloseAsync(CancellationToken token) { return _thankYouCloseButton->NextClick(std::move(token)); }

private:
    Handle<Button> _thankYouCloseButton;

    BOOST_DESCRIBE_CLASS(ThankYouSectionView, (BaseView), (), (), (_thankYouCloseButton))
};

class RateUsPopupView : public BaseView {
public:
    const Handle<RatingSectionView>& Rating() const { return _rating; }
    const Handle<FeedbackSectionView>& Feedback() const { return _feedback; }
    const Handle<ThankYouSectionView>& ThankYou() const { return _thankYou; }

    void OnCreated() override;

private:
    void OnStarsSelected(std::int32_t stars);

    Handle<RatingSectionView> _rating;
    Handle<FeedbackSectionView> _feedback;
    Handle<ThankYouSectionView> _thankYou;
    Handle<ClipPlayer> _character;
    // Stops the character's reaction to the previous pick when another star is tapped.
    CancellationSource _reaction;
    Subscription _starsSelected;

    BOOST_DESCRIBE_CLASS(RateUsPopupView, (BaseView), (), (), (_rating, _feedback, _thankYou, _character))
};

}  // namespace Kavo::Features::RateUs
