/*
 * Declares the card that stands for one island, and the set of pictures it can be given. An owner
 * first sets the id, caption and pictures, then calls one of the Show methods or SetComingSoonView
 * to choose the look. The card knows nothing of the map's rules: it gets plain numbers and flags,
 * and answers taps with its id through ViewPressed.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Slider.h"

namespace Kavo::Features::Saga {

// How an island looks on the map.
struct SagaPreviewsDefinition {
    Ref<const Picture> Locked;
    Ref<const Picture> Current;
    Ref<const Picture> Completed;
};
// A picture added to the struct has to be listed here too, or code that walks the members through
// Boost.Describe won't see it.
BOOST_DESCRIBE_STRUCT(SagaPreviewsDefinition, (), (Locked, Current, Completed))

// An island's card on the map.
class SagaScenesPreviewView : public Component {
public:
    Event<std::string> ViewPressed;  // the island's id

    // Has to be set before the card can be tapped, because ViewPressed carries whatever id is
    // stored at that moment.
    void SetId(std::string id) { _id = std::move(id); }
    const std::string& Id() const { return _id; }
    void SetCaption(const std::string& caption);
    // Where a picture is missing, the template's own stays.
    void InitPreviews(const SagaPreviewsDefinition& previews);

    void ShowLockedView(int totalProgress);
    void ShowInProgressView(int progress, int totalProgress);
    // When false, the finished island is shown without its view button.
    void ShowCompletedView(bool canBeVisited);
    // For the card that announces more islands.
    void SetComingSoonView();
    Task<> PlayUnlockAnimationAsync(CancellationToken token);

    void OnEnabled() override;
    void OnDisabled() override { _clicks.clear(); }

private:
    void Show(const Handle<SceneObject>& state);
    void ShowProgress(int progress, int totalProgress);
    void OnView() { ViewPressed.Raise(_id); }
    // Shows for a moment what has to be done before the island opens.
    void OnLocked();

    Handle<SceneObject> _lockedView;
    Handle<Image> _lockedImage;
    Handle<Label> _lockedCaption;
    Handle<Button> _lockedButton;
    // Hidden by ShowLockedView, and shown again only by a tap on the locked button.
    Handle<Label> _lockedDescription;
    Handle<SceneObject> _currentView;
    Handle<Image> _currentImage;
    Handle<Label> _currentCaption;
    Handle<Slider> _progressSlider;
    Handle<Label> _progressDescription;
    Handle<Button> _currentButton;
    Handle<SceneObject> _completedView;
    Handle<Image> _completedImage;
    Handle<Label> _completedCaption;
    Handle<Button> _viewButton;
    Handle<SceneObject> _comingSoonView;
    Handle<ClipPlayer> _animation;

    std::string _id;
    // Kept so that OnLocked can tell whether the last hint is still running.
    Tween _lockedDescriptionSequence;
    std::vector<Subscription> _clicks;

    // Lists the handles to the card's parts. The id, the tween and the subscriptions are left out,
    // since they are filled in while the card runs.
    BOOST_DESCRIBE_CLASS(SagaScenesPreviewView, (Component), (), (),
                         (_lockedView, _lockedImage, _lockedCaption, _lockedButton, _lockedDescription, _currentView,
                          _currentImage, _currentCaption, _progressSlider, _progressDescription, _currentButton,
                          _completedView, _completedImage, _completedCaption, _viewButton, _comingSoonView, _animation))
};

}  // namespace Kavo::Features::Saga
