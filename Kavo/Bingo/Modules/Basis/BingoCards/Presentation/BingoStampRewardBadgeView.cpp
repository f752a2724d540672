/*
 * Keeps the badge hidden from its creation until ShowAsync plays its clip, and later fades it out
 * through its canvas group.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoStampRewardBadgeView.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(BingoStampRewardBadgeView);

void BingoStampRewardBadgeView::OnCreated() {
    Component::OnCreated();
    Owner().SetActive(false);
}

Task<> BingoStampRewardBadgeView::ShowAsync(CancellationToken token) {
    // The object must be active before its clip can play.
    Owner().SetActive(true);
    return _clips->PlayAsync(std::move(token));
}

Task<> BingoStampRewardBadgeView::FadeOutAsync(CancellationToken token) {
    // Linked to this component, so the tween doesn't outlive the badge.
    return Tween::Fade(_group, 0, FadeOutDurationSeconds).Eased(Ease::InQuad).LinkTo(this).Done(std::move(token));
}

}  // namespace Kavo::Bingo::BingoCards
