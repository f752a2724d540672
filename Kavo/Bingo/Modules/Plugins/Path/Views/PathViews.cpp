#include "Kavo/Bingo/Modules/Plugins/Path/Views/PathViews.h"

namespace Kavo::Bingo::Path {

COMPONENT(PathCharacterView);
COMPONENT(PathTargetView);

Task<> PathCharacterView::MoveAsync(std::vector<Vector3> positions, CancellationToken token) {
    _movement.Kill();
    SetWorldPosition(positions.front());
    // The steps are relative to the card, because the card may be moving itself.
    const auto& card = Owner().Parent()->OwnTransform();
    Sequence steps;
    for (std::size_t i = 1; i < positions.size(); i++) {
        steps.Append(Tween::LocalMove(this, card.ToLocal(positions[i]), StepDurationSeconds).Eased(Ease::Linear));
    }
    _movement = steps;
    return steps.Done(std::move(token));
}

// The object is hidden even if its clip is cut short.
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
