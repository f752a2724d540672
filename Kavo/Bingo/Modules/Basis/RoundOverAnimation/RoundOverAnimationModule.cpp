#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::RoundOverAnimation {

void RoundOverAnimationPhase::Created() {
    Object::Created();
    _cardsReady = _roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](RoundOverAnimationPhase* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; });
}

bool RoundOverAnimationPhase::HasLastChance() const {
    return _infoProvider->IsLastChanceAvailable() && std::ranges::any_of(_cards, [](const auto& card) {
               return card->IsActive() && card->BingoCount() < card->MaxBingoCount();
           });
}

Task<bool> RoundOverAnimationPhase::ExecuteAsync(CancellationToken token) {
    if (!HasLastChance()) {
        auto banner = co_await _animator->ShowAsync(_assetPathProvider->RoundOverAnimationView(), std::move(token));
        if (_infoProvider->HasHighlights() && BingoCards::HasAnyBingo(_cards)) {
            _banner = std::move(banner);
        }
    }
    co_return true;
}

void RoundOverAnimationModule::LoadAtBootstrap(ContainerBuilder& builder) {
    builder.Register<RoundOverAnimationAssetPathProvider>(Lifetime::Scoped).As<IRoundOverAnimationAssetPathProvider>();
    builder.Register<RoundOverAnimator>(Lifetime::Transient);
    builder.Register<RoundOverAnimationPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
}

}  // namespace Kavo::Bingo::RoundOverAnimation
