#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimator.h"

#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationView.h"

namespace Kavo::Bingo::RoundOverAnimation {

Task<InstanceResource> RoundOverAnimator::ShowAsync(std::string assetPath, CancellationToken token) {
    auto banner = co_await _assets->InstantiateResourceAsync(
        std::move(assetPath), &_roomLayoutView->RoundPopupsPlaceholder()->Owner(), token);
    // If there is no banner, the round ends without one.
    if (auto view = banner ? banner->Get<RoundOverAnimationView>() : nullptr) {
        view->SetBingoRoomAudioPlayer(_audioPlayer);
        co_await view->ShowAsync(token);
    }
    co_return banner;
}

}  // namespace Kavo::Bingo::RoundOverAnimation
