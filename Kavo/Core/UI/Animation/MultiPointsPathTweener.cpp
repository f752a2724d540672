/*
 * Puts the target on a path made from the points, at the place that progress gives. The path is
 * kept between calls of Initialize(), so points that move meanwhile don't bend it.
 */
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"

namespace Kavo::Core {

COMPONENT(MultiPointsPathTweener);

void MultiPointsPathTweener::BuildPath() {
    std::vector<Vector3> positions;
    for (const auto& point : Points) {
        if (point) {
            positions.push_back(point->Position());
        }
    }
    if (!positions.empty()) {
        _path = std::make_shared<BSplinePath>(std::move(positions));
    }
}

Ref<const PathBase> MultiPointsPathTweener::Path() {
    // Lets a value be shown before the first Initialize().
    if (!_path) {
        BuildPath();
    }
    return _path;
}

void MultiPointsPathTweener::Initialize() {
    // Comes first, because the base shows 0 at once and that must use the new path.
    BuildPath();
    AnimatedValueBaseView::Initialize();
}

void MultiPointsPathTweener::OnValueChanged(float value) {
    const auto path = Path();
    if (!path || !Target) {
        return;
    }
    Target->SetPosition(path->Evaluate(value));
    if (FollowPathRotation) {
        Target->SetRotation(path->EvaluateOrientation(value, UpVectorType));
    }
}

}  // namespace Kavo::Core
