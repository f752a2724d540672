#include "Kavo/Bingo/Modules/Plugins/Path/Views/PathViews.h"

namespace Kavo::Bingo::Path {

COMPONENT(PathCharacterView);
COMPONENT(PathTargetView);

Task<> PathCharacterView::MoveAsync(std::vector<Vector3> positions, CancellationToken token) {
    _movement.Kill();
    SetWorldPosition(positions.front());
    // Over its card, which may be moving itself.
    const auto& card = Owner().Parent()->OwnTransform();
    Sequence steps;
    for (std::size_t i = 1; i < positions.size(); i++) {
        steps.Append(Tween::LocalMove(this, card.ToLocal(positions[i]), StepDurationSeconds).Eased(Ease::Linear));
    }
    _movement = steps;
    return steps.Done(std::move(token));
}

// Also cut short: then it is gone all the same.
static Task<> PlayAndVanishAsync(Handle<SceneObject> object, std::string clip, CancellationToken token) {
    co_await object->Get<ClipPlayer>()->PlayAsync(std::move(clip), std::move(token));
    if (object) {
        object->SetActive(false);
    }
}

Task<> PathCharacterView::HideAsync(CancellationToken token) {
    return PlayAndVanishAsync(&Owner(), _hideClip, std::move(token));
}

Task<> PathTargetView::PlayCollectAnimationAsync(CancellationToken token) {
    return PlayAndVanishAsync(&Owner(), _collectClip, std::move(token));
}

}  // namespace Kavo::Bingo::Path
