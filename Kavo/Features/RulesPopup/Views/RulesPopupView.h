/*
 * Declares the view of the rules popup with its two helpers. The detectors turn pointer events
 * into taps and long presses, the view turns those into changes of page or pauses, and each page
 * has an animator that moves its contents. The owner calls Initialize() once, then
 * StartAutoScroll(), and listens to CloseRequested, since the view only asks for closing.
 */
#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Slider.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Core/Vibration/VibrationRequest.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"
#include "Kavo/Features/RulesPopup/RulesPopupDefinition.h"

namespace Kavo::Features::RulesPopup {

// Tells taps from long presses.
class PressDetector : public Button {
public:
    // In seconds. A press released earlier is a tap.
    static constexpr double LongPressThreshold = 0.2;

    // Raised on release, not when the pointer goes down.
    Event<> Tapped;
    Event<> LongPressStarted;
    // Raised on release in place of Tapped, so a long press doesn't change the page.
    Event<> LongPressEnded;

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    Task<> DetectLongPressAsync(CancellationToken token);

    // Cancels the running detection; replaced at every press.
    CancellationSource _press;
    bool _isLongPress = false;

    BOOST_DESCRIBE_CLASS(PressDetector, (Button), (), (), ())
};

// Animates how a page appears and disappears.
class RulesPopupPageAnimator final : public Object {
public:
    // The page must still be in its normal layout, because its description's height is remembered
    // here as the resting place.
    explicit RulesPopupPageAnimator(Handle<RulesPopupPageView> page);

    Task<> AppearAsync(Curve curve, CancellationToken token);
    Task<> DisappearAsync(Curve curve, CancellationToken token);
    void Stop() { _sequence.Kill(); }

private:
    Handle<RulesPopupPageView> _page;
    // Stays 0 and unused if the page has no description holder.
    float _descriptionHolderOriginalY = 0;
    Tween _sequence;
};

class RulesPopupView : public BaseView {
public:
    // Raised when the last page is over.
    Event<> CloseRequested;

    // Throws for a definition without pages.
    void Initialize(Ref<const RulesPopupDefinition> definition, bool shouldShowTimer);
    void UpdateTimer(std::int64_t secondsLeft);
    // Goes through the pages from the current one on.
    void StartAutoScroll();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    // What belongs to one page. The index in _pages is the page's index in the definition.
    struct Page {
        Handle<Slider> Bar;
        Handle<RulesPopupPageView> View;
        Ref<RulesPopupPageAnimator> Animator;
    };

    Task<> ScrollAsync(CancellationToken token);
    Task<> ShowPagesAsync(CancellationToken token);
    Task<> UpdatePagesAsync(CancellationToken token);
    Task<> WaitForPromptAsync(CancellationToken token);
    // Also false for -1 and for the index after the last page, which the two indexes below can
    // hold.
    bool IsPage(int index) const { return index >= 0 && index < static_cast<int>(_pages.size()); }
    void ShowNext();
    void ShowPrevious();
    void Pause();
    void Resume();
    void PlayHaptic() const;

    Template<Slider> _sliderPrefab;
    Handle<RectTransform> _slidersContainer;
    Handle<RectTransform> _pagesContainer;
    Handle<ClickOrTimeoutPrompt> _continuePrompt;
    Handle<SceneObject> _tapToContinueButton;
    Handle<SceneObject> _featureInfo;
    Handle<SceneObject> _titleIconContainer;
    Handle<LocalizedLabel> _titleText;
    Handle<Monetization::TimerView> _timerView;
    Handle<PressDetector> _prevPressDetector;
    Handle<PressDetector> _nextPressDetector;
    Curve _animationCurve;
    bool _hapticsEnabled = true;
    VibrationType _hapticFeedbackType = VibrationType::Soft;
    float _vibrationIntensity = 1;

    Ref<const RulesPopupDefinition> _definition;
    std::vector<Page> _pages;
    // Never below 0. A value of _pages.size() or more means that the pages are over.
    int _currentPage = 0;
    // The page that was switched on last, or -1 before the first. Compared with _currentPage, it
    // tells whether the player went on or back.
    int _lastActivePage = -1;
    // Fills the current bar. Pausing it holds up the whole scroll.
    Tween _progress;
    // Belongs to the newest scroll; at most one scroll is left uncancelled.
    CancellationSource _autoScroll;
    std::vector<Subscription> _presses;

    BOOST_DESCRIBE_CLASS(RulesPopupView, (BaseView), (), (),
                         (_sliderPrefab, _slidersContainer, _pagesContainer, _continuePrompt, _tapToContinueButton,
                          _featureInfo, _titleIconContainer, _titleText, _timerView, _prevPressDetector,
                          _nextPressDetector, _animationCurve, _hapticsEnabled, _hapticFeedbackType,
                          _vibrationIntensity))
};

}  // namespace Kavo::Features::RulesPopup
