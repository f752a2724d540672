/*
 * Sends an analytics event with the room's number and the rounds played there whenever the
 * progress service raises RoomCompleted. Created() subscribes and Dispose() ends the subscription,
 * so rooms completed outside that span aren't reported. Neither is a room that is left through
 * RoomCheat, which doesn't raise the event.
 */
#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Features::Room {

// Reports each room that a player leaves behind.
class RoomCompletionAnalyticsTracker final : public Object {
public:
    RoomCompletionAnalyticsTracker(Ref<IRoomProgressService> progress, Ref<ITechAnalyticsSender> analytics)
        : _progress(std::move(progress)), _analytics(std::move(analytics)) {}
    void Created() override {
        Object::Created();
        _roomCompleted =
            _progress->RoomCompleted().Subscribe(this, [](RoomCompletionAnalyticsTracker* self, int room, int rounds) {
                self->_analytics->SendEvent(RoomCompletedEventData{room, rounds});
            });
    }
    void Dispose() override { _roomCompleted.Reset(); }

private:
    Ref<IRoomProgressService> _progress;
    Ref<ITechAnalyticsSender> _analytics;
    // Has to be a member, because the handler must outlast Created().
    Subscription _roomCompleted;
};

}  // namespace Kavo::Features::Room
