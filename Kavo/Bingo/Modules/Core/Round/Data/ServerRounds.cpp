/*
 * Asks the server for a round, for its sync and for its end. LoadAsync() awaits SyncAsync() with
 * the id of the round it has just got, so the sync answer is stored and announced before the
 * caller receives the round, and a failure of either request fails the load. Both requests pass
 * through Reported(), which sends their measurements to analytics. The end request is not
 * measured; a 404 to it becomes an event, and other failures go on to the caller.
 */
#include "Kavo/Bingo/Modules/Core/Round/Data/ServerRounds.h"

#include "Kavo/Bingo/Common/BingoUtils.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("RemoteRoundDataService");

Task<Ref<StartRoundDataModel>> ServerRounds::LoadAsync(std::string roomId, int cardCount, int mode,
                                                       CancellationToken token) {
    StartRoundRequest request{.RoomId = std::move(roomId), .CardCount = cardCount, .Mode = mode};
    for (auto type : PowerUpsUtils::AllPowerUpTypes()) {
        // Each type gets an entry, even if its balance is zero.
        request.Inventory.Powerups.push_back({type, _balances->GetBalance(PowerUpsUtils::ToSkuId(type))});
    }
    Log->Info("StartRound request:\n" + Json::Write(request));
    auto round = std::make_shared<StartRoundDataModel>(
        co_await Reported("start_round", _client->StartRoundAsync(std::move(request), token), token));
    // A round that arrives after cancellation is dropped here, before a sync is sent for it.
    token.ThrowIfCancelled();
    Log->Info("StartRound response:\n" + Json::Write(*round));
    (void)co_await SyncAsync(round->RoundId, token);
    co_return round;
}

Task<SyncRoundResponse> ServerRounds::SyncAsync(std::string roundId, CancellationToken token) {
    auto answer =
        co_await Reported("sync_round", _client->SyncRoundAsync(std::move(roundId), SyncRoundRequest(), token), token);
    token.ThrowIfCancelled();
    // Stored before the event is raised, so that a listener that reads LastData() finds the same
    // answer.
    _lastData = answer;
    _dataUpdated.Raise(answer);
    co_return answer;
}

template <class T>
Task<T> ServerRounds::Reported(const char* operation, Task<T> request, CancellationToken token) {
    // The callback runs once the request is over, so it holds Self(this) instead of a bare
    // pointer. Of the operation it keeps only the pointer, which suits string literals.
    return Measured<T>(
        std::move(request), std::move(token), [](const T&) { return true; },
        [self = Self(this), operation](RequestMeasure measure) {
            self->_analytics->SendEvent(RoundRequestEventData{.Operation = operation,
                                                              .DurationMs = measure.DurationMs,
                                                              .Result = std::move(measure.Result),
                                                              .AttemptCount = measure.AttemptCount,
                                                              .RoomNumber = self->_progress->CurrentRoomNumber()});
        });
}

Task<> RoundEndReceiver::EndRoundAsync(std::string roundId, EndRoundRequest request) {
    // The id is copied, not moved, because the report and the event below still need it.
    auto end = co_await Settled(_client->EndRoundAsync(roundId, std::move(request), {}));
    const auto* refusal = end.IsFailed() ? As<ApiException>(end.Error()) : nullptr;
    // Only a 404 goes past this block. A status of 500 or an error of another kind is rethrown,
    // and a success ends here.
    if (!refusal || refusal->StatusCode != 404) {
        end.Rethrow();
        co_return;
    }
    ErrorHandler::Report(Errors::Bingo::Round::EndRoundNotFoundWarning,
                         "EndRound rejected, started round " + roundId + " not found");
    _events->Publish(Features::Room::GlobalRoundEndNotFoundEvent{roundId});
}

}  // namespace Kavo::Bingo::Round
