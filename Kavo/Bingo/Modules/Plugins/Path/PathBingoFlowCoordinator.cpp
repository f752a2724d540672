#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoFlowCoordinator.h"

namespace Kavo::Bingo::Path {

Task<> PathBingoFlowCoordinator::ProcessAsync(Ref<BingoCards::IBingoCard> card, BingoCards::BingoPatternList patterns,
                                              CancellationToken token) {
    const auto turn = co_await _turns[card->Id()].Enter(token);
    if (patterns.empty()) {
        _movementRequested.Raise({card->Id(), false});
    }
    for (const auto& pattern : patterns) {
        const int remaining = card->RemainingBingoCount();
        if (remaining == 0) {
            co_return;
        }
        _movementRequested.Raise({card->Id(), remaining == 1});
        co_await _bingoService->CompleteAsync(card, {pattern}, token);
        token.ThrowIfCancelled();
    }
}

}  // namespace Kavo::Bingo::Path
