/*
 * Scene components that show a walking character and its target. Both are placed in world
 * coordinates, and both end by playing a clip and then deactivating their object.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Plugins/Path/Views/IPathViews.h"

namespace Kavo::Bingo::Path {

class PathCharacterView : public Component, public IPathCharacterView {
public:
    // Time for each step, not for the whole walk: five positions make four steps, which take 0.48
    // seconds.
    static constexpr double StepDurationSeconds = 0.12;

    void SetWorldPosition(Vector3 position) override { OwnTransform().SetPosition(position); }
    Task<> MoveAsync(std::vector<Vector3> positions, CancellationToken token) override;
    Task<> HideAsync(CancellationToken token) override;

private:
    std::string _hideClip = "Hide";
    // The latest walk, kept so that the next MoveAsync can stop it before placing the character
    // anew.
    Tween _movement;

    BOOST_DESCRIBE_CLASS(PathCharacterView, (Component), (), (), (_hideClip))
};

class PathTargetView : public Component, public IPathTargetView {
public:
    void SetWorldPosition(Vector3 position) override { OwnTransform().SetPosition(position); }
    Task<> PlayCollectAnimationAsync(CancellationToken token) override;

private:
    std::string _collectClip = "Collect";

    BOOST_DESCRIBE_CLASS(PathTargetView, (Component), (), (), (_collectClip))
};

}  // namespace Kavo::Bingo::Path
