#pragma once

#include "Base/Collections.h"
#include "Base/Task.h"

namespace Corbel::V6 {

using namespace Base;

// Gets the messages of one payload type, one after the other.
template <class TMessage>
class ISubscription {
public:
    virtual ~ISubscription() = default;
    virtual const std::string& MessageType() const = 0;
    virtual Task<> HandleAsync(TMessage message) = 0;
};

}  // namespace Corbel::V6
