#pragma once

#include "Libraries/EventStream/TypedEventBase.h"

namespace EventStream {

// Sends events to the collecting service. Any thread may call it. A task ends when its event is stored, which is before
// it is uploaded.
class ITypedHalcyEventStream {
public:
    virtual ~ITypedHalcyEventStream() = default;

    // Sends the event for the current user, or without one if nobody is logged in.
    virtual Task<> SendAsync(Ref<TypedEventBase> event) = 0;
    // Sends the event for the current user, and fails if nobody is logged in.
    virtual Task<> SendAuthorizedAsync(Ref<TypedEventBase> event) = 0;
    virtual Task<> SendUnauthorizedAsync(Ref<TypedEventBase> event) = 0;
    virtual Task<bool> FlushAsync() = 0;
    virtual void Dispose() = 0;
};

}  // namespace EventStream
