/*
 * Gathers daubs and bingo claims from the room's events while a round is played, then turns them
 * into a stats event for the game and an end request for the server. The two collectors subscribe
 * in Created() and start over at RoundStartedEvent. The two reporters read the totals at the
 * moment they are called, so Publish() and Send() belong after the last daub and bingo. Each
 * reporter works once per object, because its flag is never set back.
 */
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"

#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("RoundEndRequestSender");

void BingoClaimsCollector::Created() {
    Object::Created();
    using Self = BingoClaimsCollector;
    // The subscriptions are kept in the list until Dispose() clears it.
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BallCalledEvent>(this, &Self::OnBallCalled));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BingoRequestedEvent>(this, &Self::OnBingoRequested));
}

void BingoClaimsCollector::OnRoundStarted(const Room::RoundStartedEvent&) {
    _claims.clear();
    // -1 means that no ball has been called yet. A bingo requested before the first ball is
    // claimed with this index.
    _lastBallIndex = -1;
}

void BingoClaimsCollector::OnBingoRequested(const Room::BingoRequestedEvent& event) {
    // The room settings' pattern types have the same numbers as those of the claims.
    auto pattern = static_cast<BingoClaimPatternType>(_cardsInfoProvider->InfoModel().BingoPatternType);
    // Appends one equal claim per bingo: a BingoCount of 2 after ball index 17 adds two claims
    // with BallIndex 17, and 0 adds none. The count must not be negative, as the cast would make
    // it huge.
    _claims.insert(_claims.end(), static_cast<std::size_t>(event.BingoCount),
                   {.CardId = event.CardId, .PatternType = pattern, .BallIndex = _lastBallIndex});
}

void RoundDaubsCounter::Created() {
    Object::Created();
    using Self = RoundDaubsCounter;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(
        this, [](Self* self, const Room::RoundStartedEvent&) { self->_daubCount = 0; }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(
        this, [](Self* self, const Room::CellValidDaubedEvent&) { self->_daubCount++; }));
}

void RoundStatsPublisher::Publish() {
    const auto& round = _roundDataService->RoundData();
    // The flag is set only if there is a round, so a call that comes too early doesn't use up the
    // one event.
    if (round && !std::exchange(_isPublished, true)) {
        _events->Publish(Features::Room::GlobalRoundStatsEvent{.RoundId = round->RoundId,
                                                               .RoomId = round->RoomId,
                                                               .StartRoundTimestampMs = round->StartRoundTs,
                                                               .ModeId = _modes->SelectedModeId(),
                                                               .DaubCount = _daubs->DaubCount(),
                                                               .BingoCount = _rewards->GetTotalBingoCount()});
    }
}

void RoundEndRequestSender::Send() {
    const auto& round = _roundDataService->RoundData();
    // Without a round the flag stays unset and a later call can still send. With one, it is set
    // even if the round turns out to be local below.
    if (!round || std::exchange(_isSent, true)) {
        return;
    }
    if (!_serverRound->LastData()) {
        Log->Info("EndRound skipped, round " + round->RoundId + " is local");
        return;
    }
    EndRoundRequest request{.RoomCompleted = _results->WasRoomCompleted(),
                            .NumberOfDaubs = _daubs->DaubCount(),
                            .NumberOfBingos = _rewards->GetTotalBingoCount(),
                            .BingoClaims = _claims->Claims()};
    // Written before the request is moved into the call below.
    Log->Info("EndRound request:\n" + Json::Write(request));
    Forget(_server->EndRoundAsync(round->RoundId, std::move(request)), Log, {});
}

}  // namespace Kavo::Bingo::Round
