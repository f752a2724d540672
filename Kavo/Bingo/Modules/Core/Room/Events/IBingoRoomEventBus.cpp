/*
 * Delivers a room's events to its handlers, then passes some of them on to the app's bus as global
 * events. The decorator hands an event to the wrapped room bus first. That bus uses the plain
 * delivery or, for the events in MustReachAll(), calls each handler under a guard of its own.
 * BridgeToGlobalIfNeeded() comes last.
 */
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCell.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Bingo::Room {

using namespace Features::Room;

// The events that reach every handler, even if one throws. Without them a player who has paid would have no round, no
// more balls, nothing from the daubs, or no way out.
static bool MustReachAll(const PublishedEvent& event) {
    return event.As<RoundStartedEvent>() || event.As<BallCalledEvent>() || event.As<CellValidDaubedEvent>() ||
           event.As<BingoReceivedEvent>() || event.As<RoundEndGracePeriodStartedEvent>() || event.As<RoundEndedEvent>();
}

void BingoRoomEventBus::Deliver(const PublishedEvent& event) {
    if (!MustReachAll(event)) {
        EventBus::Deliver(event);
    } else if (auto handlers = HandlersOf(event.TypeId())->Snapshot()) {
        for (const auto& handler : *handlers) {
            // The guard is around each call and not around the loop, so the next handler still
            // runs after one has thrown.
            RunReporting([&] { event.CallHandler(*handler); });
        }
    }
}

void BingoRoomEventBusDecorator::Deliver(const PublishedEvent& event) {
    // If this throws, which an ordinary event allows, the app's bus isn't told of the event.
    _roomEventBus->Deliver(event);
    if (MustReachAll(event)) {
        // An error on the app's side is reported here, so it doesn't reach the publisher of an
        // event that the room has already handled.
        RunReporting([&] { BridgeToGlobalIfNeeded(event); });
    } else {
        BridgeToGlobalIfNeeded(event);
    }
}

void BingoRoomEventBusDecorator::BridgeToGlobalIfNeeded(const PublishedEvent& event) {
    // An event has one type, so at most one branch applies. Those without a branch, such as called
    // balls, stay in the room.
    if (const auto* bingo = event.As<BingoReceivedEvent>()) {
        _globalEventBus->Publish(GlobalBingoEvent{bingo->CardId});
    } else if (const auto* daub = event.As<CellValidDaubedEvent>()) {
        _globalEventBus->Publish(GlobalDaubEvent{.Number = daub->Cell->Number(),
                                                 .CellIndex = daub->Cell->Index(),
                                                 .Source = Enums::Name(daub->Source),
                                                 .CardId = daub->CardId});
    } else if (event.As<RoundEndedEvent>()) {
        _globalEventBus->Publish(GlobalRoundEndedEvent{});
    } else if (event.As<RoundStartedEvent>()) {
        _globalEventBus->Publish(GlobalRoundStartedEvent{});
    } else if (event.As<CharacterChargedEvent>()) {
        _globalEventBus->Publish(GlobalCharacterChargedEvent{});
    } else if (const auto* powerUp = event.As<PowerUpUsedEvent>()) {
        _globalEventBus->Publish(GlobalPowerUpUsedEvent{Enums::Name(powerUp->PowerUpType)});
    }
}

}  // namespace Kavo::Bingo::Room
