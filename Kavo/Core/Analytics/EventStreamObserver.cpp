/*
 * Writes a warning with the request, the user and the exception for each failed upload, from Start
 * until Dispose.
 */
#include "Kavo/Core/Analytics/EventStreamObserver.h"

namespace Kavo::Core {

static const ClassLogger Log("EventStreamObserver");

void EventStreamObserver::Start() {
    // Nothing is logged before this call, and a failure raised earlier is not caught up on.
    _sendFailed = _observer->SendFailed().Subscribe(this, &EventStreamObserver::OnSendFailed);
}

void EventStreamObserver::OnSendFailed(const EventStream::HalcyEventStreamSendFailed& failure) {
    Log->Warn(Text::Format("Failed to send event.\nRequestId: {0}\nUserId: {1}\nException {2}", failure.Batch.File.Guid,
                           failure.Batch.UserId, Describe(failure.Exception)));
}

}  // namespace Kavo::Core
