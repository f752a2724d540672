/*
 * Shows the pages of a rules popup one after the other, each for as long as its bar takes to fill,
 * and asks for closing after the last. One cancellable loop does the scrolling; it and the tap
 * handlers share the current page's index. A tap changes the index and starts a new loop, which
 * cancels the old one, while a long press only halts the bar that the loop waits for. Initialize()
 * has to build the pages before StartAutoScroll() can show them.
 */
#include "Kavo/Features/RulesPopup/Views/RulesPopupView.h"

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Features::RulesPopup {

COMPONENT(PressDetector);
COMPONENT(RulesPopupView);

static const ClassLogger Log("RulesPopupView");

void PressDetector::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    _isLongPress = false;
    _press.Cancel();
    // Each press gets its own source, tied to the lifetime of the button, so a delay left from an
    // earlier press can't turn this one into a long press.
    _press = CancellationSource(LifetimeToken());
    Forget(DetectLongPressAsync(_press.Token()));
}

void PressDetector::OnPointerUp(const PointerEvent& event) {
    Button::OnPointerUp(event);
    // Ends the detection first. Then a release raises exactly one event: after 0.1 seconds Tapped,
    // after 0.5 seconds LongPressEnded, because the flag was set at 0.2. The exchange clears the
    // flag before the handlers run.
    _press.Cancel();
    (std::exchange(_isLongPress, false) ? LongPressEnded : Tapped).Raise();
}

Task<> PressDetector::DetectLongPressAsync(CancellationToken token) {
    co_await Delay(LongPressThreshold, token);
    _isLongPress = true;
    LongPressStarted.Raise();
}

static constexpr double ArtAppearDuration = 0.2;
static constexpr float InitialArtScale = 0.65f;
static constexpr double DisappearSpeedMultiplier = 1.5;
static constexpr float TextAppearStartOffsetY = 200;
static constexpr float TextAppearOvershootOffsetY = 50;

RulesPopupPageAnimator::RulesPopupPageAnimator(Handle<RulesPopupPageView> page) : _page(std::move(page)) {
    if (const auto& holder = _page->DescriptionHolder()) {
        // The resting height is read before any animation moves the holder. Read later, it could
        // be a place halfway through a move, and the words would drift.
        _descriptionHolderOriginalY = holder->AnchoredPosition().Y;
    }
}

// The picture grows in; then the words come with it, the whole block a little too high before it settles.
Task<> RulesPopupPageAnimator::AppearAsync(Curve curve, CancellationToken token) {
    Stop();
    // 0.2 * 0.65 = 0.13 seconds. The words begin at 0.07, so they end together with the picture at
    // 0.2.
    constexpr double textDuration = ArtAppearDuration * 0.65;
    Sequence sequence;
    // Kept so that Stop() can end this animation when a newer one begins or the page is left.
    _sequence = sequence;
    if (const auto& picture = _page->Moving) {
        picture->Play("Intro");
        picture->Queue("Loop");
    } else if (const auto& art = _page->Art()) {
        art->Colour = art->Colour.WithAlpha(0);
        art->OwnTransform().SetLocalScale(InitialArtScale);
        sequence.Append(Tween::Fade(art, 1, ArtAppearDuration).Eased(Ease::OutSine))
            .Join(Tween::Scale(art, 1, ArtAppearDuration).Eased(curve));
    } else {
        // Without a picture the words simply stand there, as nothing has been hidden or moved yet.
        co_return;
    }
    for (const auto& text : _page->Texts()) {
        text->Colour = text->Colour.WithAlpha(0);
        sequence.Insert(ArtAppearDuration - textDuration, Tween::Fade(text, 1, textDuration).Eased(Ease::OutSine));
    }
    if (const auto& holder = _page->DescriptionHolder()) {
        const auto rest = _descriptionHolderOriginalY;
        const auto begin = ArtAppearDuration - textDuration;
        // Starts 200 below the resting place, rises to 50 above it within 65% of the time, and
        // sinks back in the other 35%. Setting the start here also undoes what DisappearAsync()
        // left behind.
        holder->SetAnchoredPosition({holder->AnchoredPosition().X, rest - TextAppearStartOffsetY});
        sequence
            .Insert(begin, Tween::AnchoredMoveY(holder, rest + TextAppearOvershootOffsetY, textDuration * 0.65)
                               .Eased(Ease::InQuad))
            .Insert(begin + textDuration * 0.65,
                    Tween::AnchoredMoveY(holder, rest, textDuration * 0.35).Eased(Ease::OutQuad));
    }
    sequence.LinkTo(_page);
    co_await sequence.Done(token);
}

Task<> RulesPopupPageAnimator::DisappearAsync(Curve curve, CancellationToken token) {
    Stop();
    const auto& art = _page->Art();
    if (!art && !_page->Moving) {
        co_return;
    }
    // 0.2 / 1.5 = 0.13 seconds, which the next page has to wait.
    constexpr double duration = ArtAppearDuration / DisappearSpeedMultiplier;
    Sequence sequence;
    _sequence = sequence;
    // A picture with clips isn't faded: it stays until UpdatePagesAsync() switches the page off,
    // and only the words leave.
    if (!_page->Moving) {
        sequence.Append(Tween::Fade(art, 0, duration).Eased(Ease::InSine))
            .Join(Tween::Scale(art, InitialArtScale, duration).Eased(curve));
    }
    for (const auto& text : _page->Texts()) {
        sequence.Insert(0, Tween::Fade(text, 0, duration).Eased(Ease::InSine));
    }
    if (const auto& holder = _page->DescriptionHolder()) {
        const auto rest = _descriptionHolderOriginalY;
        sequence
            .Insert(
                0,
                Tween::AnchoredMoveY(holder, rest - TextAppearOvershootOffsetY, duration * 0.35).Eased(Ease::OutQuad))
            .Insert(duration * 0.35,
                    Tween::AnchoredMoveY(holder, rest + TextAppearStartOffsetY, duration * 0.65).Eased(Ease::InQuad));
    }
    sequence.LinkTo(_page);
    co_await sequence.Done(token);
}

void RulesPopupView::OnCreated() {
    BaseView::OnCreated();
    _featureInfo->SetActive(false);
    _timerView->SetVisible(false);
    _tapToContinueButton->SetActive(false);
    _presses.push_back(_nextPressDetector->Tapped.Subscribe(this, &RulesPopupView::ShowNext));
    _presses.push_back(_prevPressDetector->Tapped.Subscribe(this, &RulesPopupView::ShowPrevious));
    for (const auto& detector : {_nextPressDetector, _prevPressDetector}) {
        _presses.push_back(detector->LongPressStarted.Subscribe(this, &RulesPopupView::Pause));
        _presses.push_back(detector->LongPressEnded.Subscribe(this, &RulesPopupView::Resume));
    }
}

void RulesPopupView::OnDestroyed() {
    _autoScroll.Cancel();
    _presses.clear();
    BaseView::OnDestroyed();
}

void RulesPopupView::Initialize(Ref<const RulesPopupDefinition> definition, bool shouldShowTimer) {
    // Checked before anything is changed, so a refused definition leaves the view as it was.
    if (definition->Pages.empty()) {
        throw ArgumentError("definition", "Pages content is null or empty");
    }
    _definition = std::move(definition);
    if (_definition->TitleIconPrefab) {
        Instantiate(_definition->TitleIconPrefab, _titleIconContainer.Get());
    }
    _featureInfo->SetActive(_definition->ShouldShowHeader);
    _timerView->SetVisible(shouldShowTimer);
    _titleText->Bind({"Common", _definition->TitleText});

    for (const auto& prefab : _definition->Pages) {
        auto page = Instantiate(prefab, &_pagesContainer->Owner());
        // Pages stay off until UpdatePagesAsync() switches on the current one.
        page->Owner().SetActive(false);
        _pages.push_back(
            {Instantiate(_sliderPrefab, &_slidersContainer->Owner()), page, Make<RulesPopupPageAnimator>(page)});
    }
    // A single page has nothing to go to, so its bar and both detectors are hidden. The hidden bar
    // still fills and measures the time until the prompt appears.
    const bool hasMore = _pages.size() > 1;
    _slidersContainer->Owner().SetActive(hasMore);
    _prevPressDetector->Owner().SetActive(hasMore);
    _nextPressDetector->Owner().SetActive(hasMore);
}

void RulesPopupView::UpdateTimer(std::int64_t secondsLeft) {
    constexpr std::int64_t day = 24 * 60 * 60;
    // From one day on only whole days are shown: 90000 seconds give "1 d". Below that, 18189
    // seconds give "05:03:09".
    if (secondsLeft >= day) {
        _timerView->SetTime(Text::Format("{0} d", secondsLeft / day));
        return;
    }
    const auto two = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    _timerView->SetTime(
        Text::Format("{0}:{1}:{2}", two(secondsLeft / 3600), two(secondsLeft / 60 % 60), two(secondsLeft % 60)));
}

void RulesPopupView::StartAutoScroll() {
    // Cancelled before the bar's tween is killed: if the kill wakes the old loop, it must find its
    // token cancelled, or it would go on to another page.
    _autoScroll.Cancel();
    _progress.Kill();
    _tapToContinueButton->SetActive(false);
    _autoScroll = CancellationSource(LifetimeToken());
    Forget(ScrollAsync(_autoScroll.Token()));
}

Task<> RulesPopupView::ScrollAsync(CancellationToken token) {
    const auto pages = co_await Settled(ShowPagesAsync(token));
    // A cancelled loop was replaced by a newer one or its view is going, so it must not ask for
    // closing.
    if (token.IsCancelled()) {
        co_return;
    }
    // If a page fails, the popup closes, so that the player isn't stuck in it.
    if (pages.IsFailed()) {
        Log->Error("The pages broke off.", pages.Error());
    }
    CloseRequested.Raise();
}

Task<> RulesPopupView::ShowPagesAsync(CancellationToken token) {
    // The index is a member and not a local, because ShowNext() and ShowPrevious() set where the
    // next loop begins. If it is already past the end, no page is shown and the popup closes.
    for (; IsPage(_currentPage); _currentPage++) {
        co_await UpdatePagesAsync(token);
        const auto& page = _pages[static_cast<std::size_t>(_currentPage)];
        // A duration in the definition applies to every page and goes before the page's own.
        const auto seconds = _definition->ShowDurationOverrideSeconds.value_or(page.View->ShowDurationSeconds());
        _progress = Tween::Slide(page.Bar, 1, seconds).Eased(Ease::Linear);
        co_await _progress.Done(token);
        // Without this, a loop ended by a tap could still count on: the tap sets page 1, and the
        // old loop would make it 2.
        token.ThrowIfCancelled();
        if (_pages.size() == 1) {
            co_await WaitForPromptAsync(token);
        }
    }
}

Task<> RulesPopupView::UpdatePagesAsync(CancellationToken token) {
    // When the player goes back, the old page disappears without an animation.
    if (IsPage(_lastActivePage) && _lastActivePage < _currentPage) {
        co_await _pages[static_cast<std::size_t>(_lastActivePage)].Animator->DisappearAsync(_animationCurve, token);
        token.ThrowIfCancelled();
    }
    for (int i = 0; IsPage(i); i++) {
        const auto& page = _pages[static_cast<std::size_t>(i)];
        page.View->Owner().SetActive(i == _currentPage);
        // On the second of three pages the bars start as 1, 0, 0; the loop then fills the middle
        // one.
        page.Bar->SetValue(i < _currentPage ? 1 : 0);
        if (i == _currentPage) {
            // Not awaited, so the bar begins to fill while the page is still appearing.
            Forget(page.Animator->AppearAsync(_animationCurve, token), Log, token);
        } else {
            page.Animator->Stop();
        }
    }
    _lastActivePage = _currentPage;
}

Task<> RulesPopupView::WaitForPromptAsync(CancellationToken token) {
    _tapToContinueButton->SetActive(true);
    co_await _continuePrompt->WaitForClickOrTimeoutAsync(token);
    token.ThrowIfCancelled();
    // When cancelled, this line isn't reached; StartAutoScroll() hides the button then.
    _tapToContinueButton->SetActive(false);
}

void RulesPopupView::ShowNext() {
    PlayHaptic();
    // There is no upper limit on purpose of the loop: going on from the last page ends it and so
    // closes the popup.
    _currentPage++;
    StartAutoScroll();
}

void RulesPopupView::ShowPrevious() {
    PlayHaptic();
    // On the first page the index stays 0, so the page starts again.
    _currentPage = std::max(_currentPage - 1, 0);
    StartAutoScroll();
}

void RulesPopupView::Pause() {
    PlayHaptic();
    // Only the bar stops. The loop waits for it, so the page stays, while an animation of its
    // contents runs on.
    _progress.Pause();
}

void RulesPopupView::Resume() {
    _progress.Play();
}

void RulesPopupView::PlayHaptic() const {
    if (_hapticsEnabled) {
        HapticController::PerformHaptic({_hapticFeedbackType, _vibrationIntensity});
    }
}

}  // namespace Kavo::Features::RulesPopup
