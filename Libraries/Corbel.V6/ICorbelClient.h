#pragma once

#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Settings/ConnectionSettings.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// A stream of messages to one server. It heals itself: a lost connection costs its reader and writer only time. Started
// again after a stop, it goes on with its session.
class ICorbelClient : public IStream<CorbelMessage> {
public:
    // Of the session; empty before the first successful authorization.
    virtual std::string SessionId() const = 0;
};

class ICorbelClientFactory {
public:
    virtual ~ICorbelClientFactory() = default;
    // Not started yet.
    virtual Ref<ICorbelClient> Create(ConnectionSettings settings) = 0;
};

}  // namespace Corbel::V6
