/*
 * Declares four listeners that turn the course of a round into analytics events. Each takes the
 * room's event bus, subscribes in Created() and lets go of its subscriptions in Dispose(). Three
 * of them share one RoundObserver for the cards and the character, while the exit tracker needs
 * only the round data. What the trackers store themselves are baselines, counters and flags, and
 * these are valid only if the events arrive in the order of play: round start, last chance, round
 * end.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Round/Analytics/RoundEventData.h"
#include "Kavo/Bingo/Modules/Core/Round/Analytics/RoundObserver.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

// These trackers listen as long as the room is open, and report what happens in its round.
namespace Kavo::Bingo::Round {

// Reports the round as a whole: how it began, and what it came to before the last chance.
class RoundAnalyticsTracker final : public Object {
public:
    RoundAnalyticsTracker(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<RoundObserver> round,
                          Ref<Features::Room::IRoomProgressService> progress,
                          Ref<Features::Room::IRoomConfigsService> configs, Ref<IAnalyticsSender> analytics,
                          Ref<ITechAnalyticsSender> techAnalytics)
        : _roomEventBus(std::move(roomEventBus)),
          _round(std::move(round)),
          _progress(std::move(progress)),
          _configs(std::move(configs)),
          _analytics(std::move(analytics)),
          _techAnalytics(std::move(techAnalytics)) {}
    void Created() override;
    // The handlers are bound to this object, so dropping the subscriptions is what ends the
    // listening.
    void Dispose() override { _subscriptions.clear(); }

private:
    // What has to be frozen when the last chance begins, as the observer only knows the present.
    struct Standing {
        CardNumbers Bingos;
        CharacterProgress Character;
    };

    Standing Now() const { return {_round->BingoCounts(), _round->Character()}; }
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void OnPowerUpUsed(const Room::PowerUpUsedEvent& event);
    // Also ends the counting of power-ups, since OnPowerUpUsed() tests whether this is set.
    void OnLastChanceStarted(const Room::LastChanceStartedEvent&) { _mainRound = Now(); }
    void OnRoundEnded(const Room::RoundEndedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<RoundObserver> _round;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<Features::Room::IRoomConfigsService> _configs;
    Ref<IAnalyticsSender> _analytics;
    Ref<ITechAnalyticsSender> _techAnalytics;
    // The character at the start of the round, subtracted from the later standing in
    // OnRoundEnded().
    CharacterProgress _start;
    // Uses in the main round by type; a type without an entry counts as 0.
    std::map<PowerUpType, int> _powerUps;
    std::optional<Standing> _mainRound;  // set once the last chance has begun
    std::vector<Subscription> _subscriptions;
};

// Reports why the player left the round: once, with the first reason.
class RoundExitTracker final : public Object {
public:
    RoundExitTracker(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Room::IRoundExitService> exitService,
                     Ref<IEventBus> events, Ref<IRoundDataService> roundDataService,
                     Ref<Features::Room::IRoomProgressService> progress, Ref<ITechAnalyticsSender> analytics)
        : _roomEventBus(std::move(roomEventBus)),
          _exitService(std::move(exitService)),
          _events(std::move(events)),
          _roundDataService(std::move(roundDataService)),
          _progress(std::move(progress)),
          _analytics(std::move(analytics)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    // All sources of an exit end up here, and only the first call after a round start can send.
    void Report(Room::RoundExitReason reason);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IRoundExitService> _exitService;
    // Not the room's bus: GlobalRoundCompletedEvent is published on this one.
    Ref<IEventBus> _events;
    Ref<IRoundDataService> _roundDataService;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<ITechAnalyticsSender> _analytics;
    // Set by the first call of Report() and cleared when the next round starts.
    bool _isReported = false;
    std::vector<Subscription> _subscriptions;
};

// Reports each step of the round, until the last chance.
class RoundValidationAnalyticsTracker final : public Object {
public:
    RoundValidationAnalyticsTracker(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<RoundObserver> round,
                                    Ref<IAnalyticsSender> analytics)
        : _roomEventBus(std::move(roomEventBus)), _round(std::move(round)), _analytics(std::move(analytics)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    // From now on Send() drops every step, until a round starts again.
    void OnLastChanceStarted(const Room::LastChanceStartedEvent&) { _isRunning = false; }
    void OnBallCalled(const Room::BallCalledEvent& event);
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    void OnPowerUpUsed(const Room::PowerUpUsedEvent& event);
    void OnModifierActivated(const Room::ModifierActivatedEvent& event);
    // Takes the step by value because it completes the copy before sending it.
    void Send(RoundValidationEventData step);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<RoundObserver> _round;
    Ref<IAnalyticsSender> _analytics;
    // False until the first round starts, so earlier events are not reported.
    bool _isRunning = false;
    // The number that the next step sent will get.
    int _eventNumber = 0;
    // By card id. A pattern that was complete once counts for good.
    std::map<int, OrderedSet<BingoPattern>> _patterns;
    std::vector<Subscription> _subscriptions;
};

// Reports each use of the last chance, with what happened since the one before.
class LastChanceAnalyticsTracker final : public Object {
public:
    LastChanceAnalyticsTracker(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<RoundObserver> round,
                               Ref<IAnalyticsSender> analytics)
        : _roomEventBus(std::move(roomEventBus)), _round(std::move(round)), _analytics(std::move(analytics)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    // Daubs since the previous activation, grouped by what made them. Assigning {} sets all three
    // back to 0.
    struct Daubs {
        int Cannon = 0;
        int Wild = 0;
        int PowerUps = 0;
    };

    void OnLastChanceStarted(const Room::LastChanceStartedEvent& event);
    // Stops the counting of daubs only; OnActivated() doesn't look at this flag.
    void OnLastChanceEnded(const Room::LastChanceEndedEvent&) { _isActive = false; }
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    void OnActivated(const Room::LastChanceActivatedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<RoundObserver> _round;
    Ref<IAnalyticsSender> _analytics;
    bool _isActive = false;
    Daubs _daubs;
    // The standing at the previous activation, or at the start of the last chance. It moves
    // forward with each report, so every report holds only the difference.
    CharacterProgress _character;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
