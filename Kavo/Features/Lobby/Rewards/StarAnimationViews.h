#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"

// A star on its way. The clip moves it, by the progress of its path.
namespace Kavo::Features::Lobby {

// Comes to the counter.
class LobbyCollectStarAnimationView : public Component {
public:
    void Initialize(Handle<RectTransform> targetTransform, std::function<void()> onComplete);
    Task<> PlayAnimationAsync(CancellationToken token);

private:
    Handle<MultiPointsPathTweener> _pathTweener;
    Handle<ClipPlayer> _animation;
    std::function<void()> _onComplete;

    BOOST_DESCRIBE_CLASS(LobbyCollectStarAnimationView, (Component), (), (), (_pathTweener, _animation))
};

// Leaves the counter for what it pays.
class SpendStarAnimationView : public Component {
public:
    void Initialize(Handle<RectTransform> startTransform, Handle<RectTransform> finalTransform);
    Task<> PlayAnimationAsync(CancellationToken token);

private:
    Handle<MultiPointsPathTweener> _pathTweener;
    Handle<ClipPlayer> _animation;

    BOOST_DESCRIBE_CLASS(SpendStarAnimationView, (Component), (), (), (_pathTweener, _animation))
};

}  // namespace Kavo::Features::Lobby
