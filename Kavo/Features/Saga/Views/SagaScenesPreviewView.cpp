/*
 * Switches a card between its four looks (locked, current, completed and coming soon) and fills in
 * the caption, pictures and progress. The Show methods all go through Show, which leaves one look
 * active. Taps on the view and current buttons raise ViewPressed with the card's id, while a tap
 * on the locked button only fades a hint in and out.
 */
#include "Kavo/Features/Saga/Views/SagaScenesPreviewView.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaScenesPreviewView);

static constexpr auto UnlockSagaMapItem = "UnlockSagaMapItem";

// Each enabling adds all three subscriptions anew. OnDisabled clears them, so a card that is
// switched off and on again still answers a tap once.
void SagaScenesPreviewView::OnEnabled() {
    Component::OnEnabled();
    _clicks.push_back(_viewButton->Clicked.Subscribe(this, &SagaScenesPreviewView::OnView));
    _clicks.push_back(_currentButton->Clicked.Subscribe(this, &SagaScenesPreviewView::OnView));
    _clicks.push_back(_lockedButton->Clicked.Subscribe(this, &SagaScenesPreviewView::OnLocked));
}

void SagaScenesPreviewView::SetCaption(const std::string& caption) {
    for (const auto& label : {_lockedCaption, _currentCaption, _completedCaption}) {
        label->SetText(caption);
    }
}

void SagaScenesPreviewView::InitPreviews(const SagaPreviewsDefinition& previews) {
    // Only the first entry spells out std::pair; the other two take their type from it.
    for (const auto& [image, picture] : {std::pair(_lockedImage, previews.Locked),
                                         {_currentImage, previews.Current},
                                         {_completedImage, previews.Completed}}) {
        if (picture) {
            image->Sprite = picture;
        }
    }
}

void SagaScenesPreviewView::Show(const Handle<SceneObject>& state) {
    for (const auto& each : {_lockedView, _currentView, _completedView, _comingSoonView}) {
        // Compares handles, so the argument must be one of the four listed; with another one,
        // every look would be switched off.
        each->SetActive(each == state);
    }
}

void SagaScenesPreviewView::ShowProgress(int progress, int totalProgress) {
    // The casts keep the fraction: 3 of 5 gives 0.6, where whole numbers would give 0. A total of
    // 0 is divided as 1, so 0 of 0 gives an empty slider, though the text still reads 0/0.
    _progressSlider->SetValue(static_cast<float>(progress) / static_cast<float>(std::max(totalProgress, 1)));
    _progressDescription->SetText("{0}/{1}", progress, totalProgress);
}

void SagaScenesPreviewView::ShowLockedView(int totalProgress) {
    Show(_lockedView);
    _lockedDescription->Owner().SetActive(false);
    ShowProgress(0, totalProgress);
}

void SagaScenesPreviewView::ShowInProgressView(int progress, int totalProgress) {
    Show(_currentView);
    ShowProgress(progress, totalProgress);
}

void SagaScenesPreviewView::ShowCompletedView(bool canBeVisited) {
    Show(_completedView);
    _viewButton->Owner().SetActive(canBeVisited);
}

void SagaScenesPreviewView::SetComingSoonView() {
    Show(_comingSoonView);
}

Task<> SagaScenesPreviewView::PlayUnlockAnimationAsync(CancellationToken token) {
    return _animation->PlayAsync(UnlockSagaMapItem, std::move(token));
}

void SagaScenesPreviewView::OnLocked() {
    // Further taps are ignored while the hint is running, which takes 0.3 + 1 + 0.3 = 1.6 in the
    // tween's time.
    if (_lockedDescriptionSequence.IsAlive()) {
        return;
    }
    // Made transparent before it is switched on, so the hint doesn't flash up before fading in.
    // Afterwards it stays active but invisible until ShowLockedView switches it off.
    _lockedDescription->Colour.A = 0;
    _lockedDescription->Owner().SetActive(true);
    _lockedDescriptionSequence = Sequence()
                                     .Append(Tween::Fade(_lockedDescription, 1, 0.3))
                                     .Interval(1)
                                     .Append(Tween::Fade(_lockedDescription, 0, 0.3))
                                     .LinkTo(this);
}

}  // namespace Kavo::Features::Saga
