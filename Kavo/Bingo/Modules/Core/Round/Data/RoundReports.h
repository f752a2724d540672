#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/SyncRoundResponse.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"
#include "Kavo/Features/Room/IRoundResultsService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"

// What is reported of a round when it is over, and what is counted for that.
namespace Kavo::Bingo::Round {

// Keeps the server's answer to the sync that follows the start of a round; it names the other players' wins. Shipped
// rounds have no answer.
class ISyncRoundDataService {
public:
    virtual ~ISyncRoundDataService() = default;
    virtual Event<SyncRoundResponse>& DataUpdated() = 0;
    virtual const std::optional<SyncRoundResponse>& LastData() const = 0;
    virtual Task<SyncRoundResponse> SyncAsync(std::string roundId, CancellationToken token) = 0;
};

// Collects one claim for each bingo, with the last ball that was called before it.
class BingoClaimsCollector final : public Object {
public:
    BingoClaimsCollector(Ref<Room::IBingoRoomEventBus> roomEventBus,
                         Ref<BingoCards::IBingoCardsInfoProvider> cardsInfoProvider)
        : _roomEventBus(std::move(roomEventBus)), _cardsInfoProvider(std::move(cardsInfoProvider)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }
    const std::vector<BingoClaimDataModel>& Claims() const { return _claims; }

private:
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void OnBallCalled(const Room::BallCalledEvent& event) { _lastBallIndex = event.BallIndex; }
    void OnBingoRequested(const Room::BingoRequestedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<BingoCards::IBingoCardsInfoProvider> _cardsInfoProvider;
    std::vector<BingoClaimDataModel> _claims;
    int _lastBallIndex = -1;
    std::vector<Subscription> _subscriptions;
};

// Counts valid daubs, whoever made them.
class RoundDaubsCounter final : public Object {
public:
    explicit RoundDaubsCounter(Ref<Room::IBingoRoomEventBus> roomEventBus) : _roomEventBus(std::move(roomEventBus)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }
    int DaubCount() const { return _daubCount; }

private:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    int _daubCount = 0;
    std::vector<Subscription> _subscriptions;
};

// Tells the whole game how the round went, once.
class RoundStatsPublisher final : public Object {
public:
    RoundStatsPublisher(Ref<IEventBus> events, Ref<IRoundDataService> roundDataService,
                        Ref<Features::RoundModes::IRoundModesService> modes, Ref<RoundDaubsCounter> daubs,
                        Ref<IRoundRewardsService> rewards)
        : _events(std::move(events)),
          _roundDataService(std::move(roundDataService)),
          _modes(std::move(modes)),
          _daubs(std::move(daubs)),
          _rewards(std::move(rewards)) {}
    void Publish();

private:
    Ref<IEventBus> _events;
    Ref<IRoundDataService> _roundDataService;
    Ref<Features::RoundModes::IRoundModesService> _modes;
    Ref<RoundDaubsCounter> _daubs;
    Ref<IRoundRewardsService> _rewards;
    bool _isPublished = false;
};

// Reports the round's end to the server. Nobody waits for the answer, which may come after the room has closed.
class IRoundEndReceiver {
public:
    virtual ~IRoundEndReceiver() = default;
    virtual Task<> EndRoundAsync(std::string roundId, EndRoundRequest request) = 0;
};

// Tells the server that the round is over, once. Does nothing for a shipped round.
class RoundEndRequestSender final : public Object {
public:
    RoundEndRequestSender(Ref<IRoundDataService> roundDataService, Ref<ISyncRoundDataService> serverRound,
                          Ref<Features::Room::IRoundResultsService> results, Ref<RoundDaubsCounter> daubs,
                          Ref<IRoundRewardsService> rewards, Ref<BingoClaimsCollector> claims,
                          Ref<IRoundEndReceiver> server)
        : _roundDataService(std::move(roundDataService)),
          _serverRound(std::move(serverRound)),
          _results(std::move(results)),
          _daubs(std::move(daubs)),
          _rewards(std::move(rewards)),
          _claims(std::move(claims)),
          _server(std::move(server)) {}
    void Send();

private:
    Ref<IRoundDataService> _roundDataService;
    Ref<ISyncRoundDataService> _serverRound;
    Ref<Features::Room::IRoundResultsService> _results;
    Ref<RoundDaubsCounter> _daubs;
    Ref<IRoundRewardsService> _rewards;
    Ref<BingoClaimsCollector> _claims;
    Ref<IRoundEndReceiver> _server;
    bool _isSent = false;
};

}  // namespace Kavo::Bingo::Round
