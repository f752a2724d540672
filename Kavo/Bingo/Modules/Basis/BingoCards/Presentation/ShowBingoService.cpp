/*
 * Queues the shows of a card and runs each in three layers. The outer one locks the card and waits
 * for the show before it, the middle one waits for the effects that must play first, and the inner
 * one plays the stamp together with the remaining patterns. Errors are held back at each waiting
 * layer until the lock, the queue and the batch are released, and only then thrown on to the
 * caller.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/ShowBingoService.h"

namespace Kavo::Bingo::BingoCards {

Task<> ShowBingoService::ShowAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) {
    card->LockComponent().Lock();
    int cardId = card->Id();
    bool isLastBingo = data.IsLastBingo;
    // The show takes its place in the queue before it first waits, so a call made meanwhile queues
    // behind this one and not beside it.
    auto previous = _shows[cardId];
    auto show = std::make_shared<CompletionSource<>>();
    _shows[cardId] = show;
    if (previous) {
        co_await previous->Task();
    }
    std::exception_ptr error;
    if (!token.IsCancelled()) {
        error = (co_await Settled(ShowNextAsync(card, std::move(data), token))).Error();
    }
    // After its last bingo the card stays blocked.
    if (!isLastBingo) {
        card->LockComponent().Unlock();
    }
    // A newer show may have taken the entry by now. Erasing that one would let the next call start
    // without waiting for it.
    if (auto latest = _shows.find(cardId); latest != _shows.end() && latest->second == show) {
        _shows.erase(latest);
    }
    show->TryComplete();
    if (error) {
        std::rethrow_exception(error);
    }
}

Task<> ShowBingoService::ShowNextAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) {
    // Modules that react to the same daub can still add, in this frame, what has to play first.
    co_await Quietly(NextFrame(token));
    // Taken after the frame has passed, since tasks added later go to the next batch.
    auto batch = _preBingoTaskAwaiter->TakeBatch(card->Id());
    auto ready = co_await Settled(batch.WaitAsync());
    std::exception_ptr error = ready.Error();
    if (!error && !token.IsCancelled()) {
        error = (co_await Settled(ShowWithPatternsAsync(std::move(card), std::move(data), std::move(token)))).Error();
    }
    // Needed after a failure or cancellation too, as the card's next batch waits for this.
    batch.Dispose();
    if (error) {
        std::rethrow_exception(error);
    }
}

Task<> ShowBingoService::ShowWithPatternsAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) {
    // Started but not awaited yet, so the stamp and the patterns run side by side. Both awaiters
    // get a settled copy that ends with the stamp and carries no failure to them.
    auto playing = PlayAsync(card, data, token);
    (void)_chestRewardsTaskAwaiter->AddTask(Settled(playing));
    (void)_roundEndTaskAwaiter->AddTask(Settled(playing));
    if (!data.IsLastBingo) {
        co_await _bingoShowAnimator->ShowRemainingPatternsAsync(std::move(card), std::move(data.Patterns),
                                                                std::move(data.PreviousPatterns), data.BingoCount,
                                                                std::move(token));
    }
    co_await playing;
}

Task<> ShowBingoService::PlayAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) {
    return _bingoShowAnimator->PlayAsync(std::move(card), std::move(data.Rewards), data.BingoCount, data.IsLastBingo,
                                         std::move(token));
}

}  // namespace Kavo::Bingo::BingoCards
