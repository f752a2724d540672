/*
 * Turns the two connection events of the messaging service into analytics events, each with the
 * number of the room the player is in. Created() subscribes and Dispose() ends both subscriptions,
 * so nothing is sent before or after.
 */
#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"
#include "Kavo/Core/Messaging/IMessagingService.h"

namespace Kavo::Core {

// Tells analytics when the connection is lost and when it is back. It works from the moment it is resolved.
class ConnectionTracker final : public Object {
public:
    ConnectionTracker(Ref<IMessagingService> messaging, Ref<ITechAnalyticsSender> sender,
                      Ref<IFeatureRoomProgressProvider> room)
        : _messaging(std::move(messaging)), _sender(std::move(sender)), _room(std::move(room)) {}

    void Created() override {
        // The handler gets the tracker as an argument and captures nothing.
        _lost = _messaging->ConnectionLost().Subscribe(
            this, [](ConnectionTracker* self) { self->Report(ConnectionEventData::LostState); });
        _restored = _messaging->ConnectionRestored().Subscribe(
            this, [](ConnectionTracker* self) { self->Report(ConnectionEventData::RestoredState); });
    }
    void Dispose() override {
        _lost.Reset();
        _restored.Reset();
    }

private:
    // The room is read when the event is sent, so a loss and the return that follows can carry
    // different numbers if the player has moved on meanwhile.
    void Report(const char* state) { _sender->SendEvent(ConnectionEventData{state, _room->CurrentRoomNumber()}); }

    const Ref<IMessagingService> _messaging;
    const Ref<ITechAnalyticsSender> _sender;
    const Ref<IFeatureRoomProgressProvider> _room;
    // Kept as members because the handlers stay subscribed only as long as these are held.
    Subscription _lost;
    Subscription _restored;
};

}  // namespace Kavo::Core
