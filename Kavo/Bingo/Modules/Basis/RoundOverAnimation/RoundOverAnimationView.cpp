#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationView.h"

namespace Kavo::Bingo::RoundOverAnimation {

COMPONENT(RoundOverAnimationView);

void RoundOverAnimationView::OnCreated() {
    Component::OnCreated();
    _roundOverImage->SetActive(false);
    _overlay->SetActive(false);
}

Task<> RoundOverAnimationView::ShowAsync(CancellationToken token) {
    _overlay->SetActive(true);
    _roundOverImage->SetActive(true);
    const auto* clip = _animation->Find();
    CancellationSource waiting(token);
    co_await WhenAny(_animation->PlayAsync(waiting.Token()),
                     Quietly(Delay((clip ? clip->Length() : 0) - _completeLeadSeconds, waiting.Token())));
    waiting.Cancel();
}

}  // namespace Kavo::Bingo::RoundOverAnimation
