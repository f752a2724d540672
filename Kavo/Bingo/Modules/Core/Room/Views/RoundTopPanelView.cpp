/*
 * Animates the round's top panel and the placeholders on it. Each function that shows or hides a
 * placeholder first looks up its CanvasGroup and returns a finished task if there is none. Showing
 * turns the object on before the animation starts, while hiding turns it off only after the
 * animation completes. The returned tasks end with the tweens and take the caller's token.
 */
#include "Kavo/Bingo/Modules/Core/Room/Views/RoundTopPanelView.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Bingo::Room {

COMPONENT(RoundTopPanelView);

static constexpr double FadeInDuration = 0.2;
static constexpr double FadeOutDuration = 0.075;

// Empty for a placeholder that can't fade.
static Handle<CanvasGroup> GroupOf(const Handle<RectTransform>& placeholder) {
    // Only a missing group is tolerated: the placeholder itself is dereferenced and must be set.
    return placeholder->Owner().Get<CanvasGroup>();
}

// The returned callback holds its own copy of the handle and checks it again, because it runs
// later than the check in the function that hides the placeholder.
static std::function<void()> TurnOff(const Handle<CanvasGroup>& group) {
    return [group] {
        if (group) {
            group->Owner().SetActive(false);
        }
    };
}

void RoundTopPanelView::OnCreated() {
    Component::OnCreated();
    // Only the alpha changes here and the object isn't turned off; both functions that show a
    // placeholder set or raise the alpha themselves.
    if (auto group = GroupOf(_balancePlaceholder)) {
        group->Alpha = 0;
    }
}

Task<> RoundTopPanelView::ExpandAsync(CancellationToken token) {
    // All targets derive from the values at the time of the call, so a second call would narrow
    // and lower the panel further. A width of 1000 goes to 1050 by 0.1 and to 650 by 0.4; with a
    // drop of 50, a Y of 0 goes to 10 by 0.1 and to -50 by 0.5.
    auto place = _panel->AnchoredPosition();
    auto size = _background->SizeDelta();
    auto settled = Easing(Ease::OutBack, 1.3f);
    return Sequence()
        .Append(Tween::Size(_background, {size.X * 1.05f, size.Y}, 0.1).Eased(Ease::OutQuad))
        .Append(Tween::Size(_background, {size.X * 0.65f, size.Y}, 0.3).Eased(settled))
        .Insert(0, Tween::AnchoredMoveY(_panel, place.Y + 10, 0.1).Eased(Ease::OutQuad))
        .Insert(0.1, Tween::AnchoredMoveY(_panel, place.Y - _expandedDrop, 0.4).Eased(settled))
        .Insert(0.1, Tween::Fade(_leftSlotBackground, 0, FadeOutDuration).Eased(Ease::OutQuad))
        .Insert(0.1, Tween::Fade(_rightSlotBackground, 0, FadeOutDuration).Eased(Ease::OutQuad))
        .LinkTo(this)
        .Done(std::move(token));
}

Task<> RoundTopPanelView::ShowPlaceholderFromOffscreenAsync(Handle<RectTransform> placeholder,
                                                            CancellationToken token) {
    auto group = GroupOf(placeholder);
    if (!group) {
        return ReadyTask();
    }
    group->Owner().SetActive(true);
    // A fade may have left the alpha at 0, and this function only moves the placeholder.
    group->Alpha = 1;
    auto place = placeholder->AnchoredPosition();
    // Starts one own height above its place: with a height of 100 and a Y of -20, it slides from
    // 80 back to -20.
    placeholder->SetAnchoredPosition({place.X, place.Y + placeholder->Size().Y});
    return Tween::AnchoredMove(placeholder, place, 0.3).Eased(Ease::OutQuad).Done(std::move(token));
}

Task<> RoundTopPanelView::ShowPlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) {
    auto group = GroupOf(placeholder);
    if (!group) {
        return ReadyTask();
    }
    group->Owner().SetActive(true);
    // Without this, a placeholder that is already opaque would have nothing to fade in.
    group->Alpha = 0;
    return Tween::Fade(group, 1, FadeInDuration).Eased(Ease::OutQuad).Done(std::move(token));
}

Task<> RoundTopPanelView::HidePlaceholderAsync(Handle<RectTransform> placeholder, CancellationToken token) {
    auto group = GroupOf(placeholder);
    return group ? Tween::Fade(group, 0, FadeOutDuration)
                       .Eased(Ease::OutQuad)
                       .OnComplete(TurnOff(group))
                       .Done(std::move(token))
                 : ReadyTask();
}

Task<> RoundTopPanelView::HidePlaceholderWithShrinkAsync(Handle<RectTransform> placeholder, CancellationToken token) {
    auto group = GroupOf(placeholder);
    return group ? Sequence()
                       .Append(Tween::Scale(placeholder, 1.1f, 0.1).Eased(Ease::OutQuad))
                       .Append(Tween::Scale(placeholder, 0, FadeOutDuration).Eased(Ease::InBack))
                       .Join(Tween::Fade(group, 0, FadeOutDuration).Eased(Ease::OutQuad))
                       .LinkTo(this)
                       .OnComplete(TurnOff(group))
                       .Done(std::move(token))
                 : ReadyTask();
}

}  // namespace Kavo::Bingo::Room
