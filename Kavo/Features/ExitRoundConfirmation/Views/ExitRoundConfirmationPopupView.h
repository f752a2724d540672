/*
 * Declares what the controller drives and what carries it out: the popup's interface, its view,
 * the construct animator and the daughter. The content mode and page count are set first; then
 * each page is made active, shown, answered and hidden in turn. The final answer passes through
 * the view to the construct animator, which hands it to the daughter when the popup closes.
 */
#pragma once

#include "Engine/Animation/StateAnimator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Scrolling/CarouselPageIndicatorView.h"

namespace Kavo::Features::ExitRoundConfirmation {

class IExitRoundConfirmationPopupView : public virtual IBaseView {
public:
    // The parent for the pages. It is also what slides, so the pages move with it.
    virtual Handle<RectTransform> ContentContainer() const = 0;
    // While the default content is active, ShowContentAsync and HideContentAsync finish without an
    // animation.
    virtual void SetDefaultContentActive(bool isActive) = 0;
    virtual void SetPageCount(int pageCount) = 0;
    // Counts from zero. SetPageCount has to come first, because the indicator's position is worked
    // out from the count.
    virtual void SetActivePage(int pageIndex) = 0;
    // Has to be called before the popup hides: the daughter reacts to the answer.
    virtual void SetQuitConfirmed(bool isQuitConfirmed) = 0;
    virtual Task<> ShowContentAsync(CancellationToken token) = 0;
    virtual Task<> HideContentAsync(CancellationToken token) = 0;
    // True if the player chooses to leave.
    virtual Task<bool> WaitForChoiceAsync(CancellationToken token) = 0;
};

// The daughter, a character who comes with the question and reacts to the answer.
class DaughterAreYouSureView : public Component {
public:
    Task<> PlayEnteringAsync(CancellationToken token);
    Task<> PlayExitingAsync(bool isQuitConfirmed, CancellationToken token);

private:
    // Waits until the animator has entered the state, then until the state ends.
    Task<> PlayStateAsync(std::string state, CancellationToken token);

    Handle<StateAnimator> _animator;

    BOOST_DESCRIBE_CLASS(DaughterAreYouSureView, (Component), (), (), (_animator))
};

class ExitRoundConfirmationPopupConstructAnimator : public BaseConstructAnimator {
public:
    Task<> PlayConstructAsync(CancellationToken token) override;
    Task<> PlayDeconstructAsync(CancellationToken token) override;
    void SetQuitConfirmed(bool isQuitConfirmed) { _isQuitConfirmed = isQuitConfirmed; }

    void OnCreated() override;

private:
    Handle<RectTransform> _scaleTarget;
    Handle<CanvasGroup> _canvasGroup;
    Handle<DaughterAreYouSureView> _daughterAreYouSureView;
    // A factor on the default scale: the popup grows from 85 percent and shrinks back to it.
    float _scaleHidden = 0.85f;
    float _showDurationSeconds = 0.25f;
    float _hideDurationSeconds = 0.2f;
    // OnCreated replaces this with the scale that the target has at that time.
    Vector3 _defaultScale{1, 1, 1};
    // Without a call to SetQuitConfirmed, the daughter reacts as if the player stays.
    bool _isQuitConfirmed = false;

    BOOST_DESCRIBE_CLASS(ExitRoundConfirmationPopupConstructAnimator, (BaseConstructAnimator), (), (),
                         (_scaleTarget, _canvasGroup, _daughterAreYouSureView, _scaleHidden, _showDurationSeconds,
                          _hideDurationSeconds))
};

class ExitRoundConfirmationPopupView : public BaseView, public IExitRoundConfirmationPopupView {
public:
    Handle<RectTransform> ContentContainer() const override { return _contentContainer; }
    void SetDefaultContentActive(bool isActive) override;
    void SetPageCount(int pageCount) override;
    void SetActivePage(int pageIndex) override;
    void SetQuitConfirmed(bool isQuitConfirmed) override { _constructAnimator->SetQuitConfirmed(isQuitConfirmed); }
    Task<> ShowContentAsync(CancellationToken token) override;
    Task<> HideContentAsync(CancellationToken token) override;
    Task<bool> WaitForChoiceAsync(CancellationToken token) override;

    void OnCreated() override;

private:
    Handle<Button> _confirmButton;
    Handle<Button> _cancelButton;
    Handle<ExitRoundConfirmationPopupConstructAnimator> _constructAnimator;
    Handle<RectTransform> _contentContainer;
    Handle<CanvasGroup> _contentCanvasGroup;
    Handle<SceneObject> _defaultContent;
    Handle<CarouselPageIndicatorView> _pageIndicator;
    Handle<SceneObject> _pageIndicatorBackground;
    // Pages come in from this far on the positive side and leave to the same distance on the
    // negative side.
    float _slideDistance = 500;
    // Also the time that the page indicator takes to move.
    float _showDurationSeconds = 0.3f;
    float _showOvershoot = 1.5f;
    // The time of the move away only. The small move before it adds 40 percent, so hiding takes
    // 0.1 + 0.25 = 0.35 seconds.
    float _hideDurationSeconds = 0.25f;
    bool _isDefaultContent = false;
    int _pageCount = 0;
    // -1 until the first page is set, which tells SetActivePage to place the indicator without a
    // tween.
    int _activePageIndex = -1;
    // Kept so that the next change of page can stop a move that still runs; otherwise two tweens
    // would set the same position.
    Tween _pageIndicatorTween;

    BOOST_DESCRIBE_CLASS(ExitRoundConfirmationPopupView, (BaseView), (), (),
                         (_confirmButton, _cancelButton, _constructAnimator, _contentContainer, _contentCanvasGroup,
                          _defaultContent, _pageIndicator, _pageIndicatorBackground, _slideDistance,
                          _showDurationSeconds, _showOvershoot, _hideDurationSeconds))
};

}  // namespace Kavo::Features::ExitRoundConfirmation
