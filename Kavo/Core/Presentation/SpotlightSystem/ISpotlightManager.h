#pragma once

#include "Engine/Animation/Ease.h"
#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// What a spotlight shows. Any component of an object stands for the object:
//
//     co_await _spotlight->ShowAsync({.Targets = {_playButton}, .IsInteractionLimitedToSpotlight = true}, token);
struct SpotlightOptions {
    std::vector<Handle<Component>> Targets;       // of the UI
    std::vector<Handle<Component>> WorldTargets;  // seen by a camera
    float OverlayAlpha = 0.85f;
    float FadeInDuration = 0.3f;
    float FadeOutDuration = 0.2f;
    Ease FadeEase = Ease::OutQuad;
    // Whether the UI targets lie above everything, popups included.
    bool IsUiMovedToSpotlightLayer = false;
    // Whether only the targets can be tapped.
    bool IsInteractionLimitedToSpotlight = false;
};

// Darkens the screen and lifts some objects above the dark, for tutorials. The objects themselves are moved, and hiding
// puts them back. There is one spotlight: showing it again hides it first.
class ISpotlightManager {
public:
    virtual ~ISpotlightManager() = default;
    virtual void Show(const SpotlightOptions& options) = 0;
    // Cancelling hides the spotlight.
    virtual Task<> ShowAsync(SpotlightOptions options, CancellationToken token) = 0;
    virtual void Hide() = 0;
    // Hides the spotlight also when the fade is cancelled, but never one that was shown meanwhile.
    virtual Task<> HideAsync(CancellationToken token) = 0;
    // AddTarget() and RemoveTarget() change the UI targets of a spotlight that is shown.
    virtual void AddTarget(const Handle<Component>& target) = 0;
    virtual void RemoveTarget(const Handle<Component>& target) = 0;
};

}  // namespace Kavo::Core
