/*
 * Lays an unseen shape over part of a list's viewport and destroys it after TapCoverSeconds, so
 * that taps meanwhile hit the shape and not a row.
 */
#include "Kavo/Features/Friends/Views/TapCover.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Shape.h"

namespace Kavo::Features::Friends {

void CoverAgainstTaps(const RectTransform& area) {
    const auto list = area.Owner().FindInParents<ScrollView>();
    if (!list) {
        return;
    }
    const auto cover = SceneObject::Create("TapCover", &list->Viewport->Owner())->Add<Shape>();
    cover->Fill = Colour(0, 0, 0, 0);
    cover->OwnTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    cover->OwnTransform().SetSize(area.Rect().Size());
    cover->OwnTransform().SetPosition(area.ToWorld(area.Rect().Centre()));
    // The fill is clear already, so this fade changes nothing to see and serves as the timer.
    Tween::Fade(cover, 0, TapCoverSeconds).Unscaled().OnComplete(cover.Get(), [](Shape* self) {
        Destroy(&self->Owner());
    });
}

}  // namespace Kavo::Features::Friends
