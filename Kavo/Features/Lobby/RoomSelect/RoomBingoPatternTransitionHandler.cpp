/*
 * Covers the screen on the way into a round, plays the pattern's teaser on top, and uncovers it
 * again. ShowAsync leaves the teaser and the measurement in members, and HideAsync uses both up;
 * Reset drops them without sending anything.
 */
#include "Kavo/Features/Lobby/RoomSelect/RoomBingoPatternTransitionHandler.h"

#include "Kavo/Features/Lobby/RoomSelect/Views/BingoPatternTeaserView.h"

namespace Kavo::Features::Lobby {

static constexpr auto teaserKey = "Art/widgets/kavo-ui-bingo-pattern-teaser/Prefabs/kavo-ui-bingo-pattern-teaser";

Task<> RoomBingoPatternTransitionHandler::ShowAsync(TransitionShowAnimation, CancellationToken token) {
    // The teaser stays switched off until the cover is there.
    _teaser = co_await _assets->InstantiateResourceAsync(teaserKey, &_placeholder->Owner(), token);
    const Measured measured{_clock->Elapsed(), _progress->CurrentRoomNumber()};
    co_await _wipes->ShowAsync(TransitionType::Alpha, false, token);
    token.ThrowIfCancelled();
    if (_teaser) {
        _teaser->MoveToTop();
        _teaser->SetActive(true);
        _teaser->Get<BingoPatternTeaserView>()->Play(_pattern->Type());
    }
    // Keeps the teaser in view for a minimum time, however fast the round loads.
    co_await Delay(HoldDurationSeconds, token);
    // Set only now, because a transition that is cancelled isn't measured.
    _measured = measured;
}

Task<> RoomBingoPatternTransitionHandler::HideAsync(CancellationToken token) {
    if (_teaser) {
        // Settled holds back an error of the animation, so that the teaser is released first; only
        // then is the error thrown on.
        const auto gone = co_await Settled(_teaser->Get<BingoPatternTeaserView>()->PlayDisappearAsync(token));
        _teaser = {};
        gone.Rethrow();
    }
    co_await _wipes->HideAsync(token);
    // Emptied as it is read, so one transition sends one event, and a hide without a completed
    // show sends none.
    if (const auto measured = std::exchange(_measured, std::nullopt)) {
        const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(_clock->Elapsed() - measured->Start);
        _analytics->SendEvent(LobbyToRoundTransitionEventData{took.count(), measured->RoomNumber});
    }
}

void RoomBingoPatternTransitionHandler::Reset() {
    _measured.reset();
    _teaser = {};
    _wipes->Reset();
}

}  // namespace Kavo::Features::Lobby
