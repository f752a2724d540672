#pragma once

#include "Libraries/EventStream/TypedEventBase.h"

namespace EventStream {

// Takes events for the collecting service, on any thread. A task ends when its event is stored for sending.
class ITypedHalcyEventStream {
public:
    virtual ~ITypedHalcyEventStream() = default;

    // Under the current user, or under nobody while there is none.
    virtual Task<> SendAsync(Ref<TypedEventBase> event) = 0;
    // Fails without a user.
    virtual Task<> SendAuthorizedAsync(Ref<TypedEventBase> event) = 0;
    virtual Task<> SendUnauthorizedAsync(Ref<TypedEventBase> event) = 0;
    virtual Task<bool> FlushAsync() = 0;
    virtual void Dispose() = 0;
};

}  // namespace EventStream
