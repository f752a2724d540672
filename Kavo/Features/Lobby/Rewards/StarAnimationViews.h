#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"

// Stars that fly along a path. An animation clip moves them by changing the progress on the path.
namespace Kavo::Features::Lobby {

// A star that flies to the counter.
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

// A star that flies from the counter to what it pays for.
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
