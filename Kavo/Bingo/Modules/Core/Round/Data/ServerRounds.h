/*
 * One object plays two parts here: it loads rounds, and it keeps the sync answer that belongs to
 * them. Both interfaces must therefore lead to the same instance, or those who read LastData()
 * would miss the answer that loading has stored. The receiver of the round's end is separate and
 * keeps no state between calls.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/RoundProcessingClient.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/Analytics/MeasuredRequest.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Bingo::Round {

// One finished request, as it is sent to analytics.
struct RoundRequestEventData {
    static constexpr auto EventName = "ROUND_REQUEST";
    std::string Operation;  // "start_round" or "sync_round"
    std::int64_t DurationMs = 0;
    std::string Result;
    std::int32_t AttemptCount = 0;
    // Read when the request is over, not when it is sent.
    std::int32_t RoomNumber = 0;
};
// Makes the members visible to code that walks them by reflection. A new field has to be added to
// this list too, or such code won't see it.
BOOST_DESCRIBE_STRUCT(RoundRequestEventData, (), (Operation, DurationMs, Result, AttemptCount, RoomNumber))

// Lets the server deal a round by what the player owns, and asks right after that who will win in it: without that
// answer the round isn't played. Reports how long both requests took.
class ServerRounds final : public Object, public IRemoteRoundDataService, public ISyncRoundDataService {
public:
    ServerRounds(Ref<IRoundProcessingClient> client, Ref<Features::SkuSystem::IBalanceService> balances,
                 Ref<ITechAnalyticsSender> analytics, Ref<Features::Room::IRoomProgressService> progress)
        : _client(std::move(client)),
          _balances(std::move(balances)),
          _analytics(std::move(analytics)),
          _progress(std::move(progress)) {}

    // The round is handed over only after its sync has succeeded.
    Task<Ref<StartRoundDataModel>> LoadAsync(std::string roomId, int cardCount, int mode,
                                             CancellationToken token) override;

    Event<SyncRoundResponse>& DataUpdated() override { return _dataUpdated; }
    // Empty until the first sync succeeds, then replaced by each later answer.
    // RoundEndRequestSender takes an empty value as the sign of a local round.
    const std::optional<SyncRoundResponse>& LastData() const override { return _lastData; }
    Task<SyncRoundResponse> SyncAsync(std::string roundId, CancellationToken token) override;

private:
    // Defined in the .cpp file, so it can be called only from there. `operation` must outlive the
    // request.
    template <class T>
    Task<T> Reported(const char* operation, Task<T> request, CancellationToken token);

    Ref<IRoundProcessingClient> _client;
    Ref<Features::SkuSystem::IBalanceService> _balances;
    Ref<ITechAnalyticsSender> _analytics;
    Ref<Features::Room::IRoomProgressService> _progress;
    std::optional<SyncRoundResponse> _lastData;
    Event<SyncRoundResponse> _dataUpdated;
};

// Publishes a GlobalRoundEndNotFoundEvent if the server has forgotten the round.
class RoundEndReceiver final : public Object, public IRoundEndReceiver {
public:
    RoundEndReceiver(Ref<IRoundProcessingClient> client, Ref<IEventBus> events)
        : _client(std::move(client)), _events(std::move(events)) {}
    // Completes normally on a 404 as well; other failures reach the caller.
    Task<> EndRoundAsync(std::string roundId, EndRoundRequest request) override;

private:
    Ref<IRoundProcessingClient> _client;
    Ref<IEventBus> _events;
};

}  // namespace Kavo::Bingo::Round
