/*
 * Controls how a hidden thing appears and goes: it is inactive from its creation, and both the
 * fade and the reveal leave it inactive again.
 */
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItItemView.h"

namespace Kavo::Bingo::SearchIt {

COMPONENT(SearchItItemView);

void SearchItItemView::OnCreated() {
    Component::OnCreated();
    Owner().SetActive(false);
}

void SearchItItemView::Hide() {
    // The second condition keeps a repeated call from starting another fade over the running one.
    if (!Owner().IsActiveSelf() || _hiding.IsAlive()) {
        return;
    }
    _hiding = Tween::Fade(Owner().AllInChildren<Image>(true).at(0), 0, 0.1).Eased(Ease::Linear);
    _hiding.LinkTo(this).OnComplete(this, [](SearchItItemView* self) { self->Owner().SetActive(false); });
}

Task<> SearchItItemView::PlayRevealAnimationAsync(CancellationToken token) {
    Owner().MoveToTop();
    // The picture shone faintly through the numbers; now it gets its full colour.
    Owner().AllInChildren<Image>(true).at(0)->Colour = {};
    // Grows from nothing to 1.3 in 0.3 s, rests for 0.2 s and shrinks in 0.2 s, 0.7 s in all.
    OwnTransform().SetLocalScale(0);
    co_await Sequence()
        .Append(Tween::Scale(this, 1.3f, 0.3).Eased(Ease::OutBack))
        .Interval(0.2)
        .Append(Tween::Scale(this, 0, 0.2).Eased(Ease::InBack))
        .LinkTo(this)
        .Done(std::move(token));
    Owner().SetActive(false);
}

}  // namespace Kavo::Bingo::SearchIt
