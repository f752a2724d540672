/*
 * Raises a movement request and then completes a bingo for each pattern in order, and keeps the
 * first error to rethrow it once the loop has ended.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoFlowCoordinator.h"

namespace Kavo::Bingo::Path {

Task<> PathBingoFlowCoordinator::ProcessAsync(Ref<BingoCards::IBingoCard> card, BingoCards::BingoPatternList patterns,
                                              CancellationToken token) {
    // Held until the method ends. Other cards have locks of their own.
    const auto turn = co_await _turns[card->Id()].Enter(token);
    if (patterns.empty()) {
        _movementRequested.Raise({card->Id(), false});
    }
    std::exception_ptr error;
    for (const auto& pattern : patterns) {
        // Read anew for each pattern, because the bingo before it can have used up the last one.
        const int remaining = card->RemainingBingoCount();
        if (remaining == 0) {
            break;
        }
        _movementRequested.Raise({card->Id(), remaining == 1});
        const auto outcome = co_await Settled(_bingoService->CompleteAsync(card, {pattern}, token));
        token.ThrowIfCancelled();
        // The next bingos are won all the same, because the detector doesn't report them again.
        error = error ? error : outcome.Error();
    }
    if (error) {
        std::rethrow_exception(error);
    }
}

}  // namespace Kavo::Bingo::Path
