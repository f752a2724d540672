#pragma once

#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Settings/ConnectionSettings.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// A stream of messages from and to one server. It restores a lost connection by itself, so that reads and writes only
// take longer. When it is started again after a stop, it continues its session.
class ICorbelClient : public IStream<CorbelMessage> {
public:
    // The id of the session; empty before the first successful authorization.
    virtual std::string SessionId() const = 0;
};

class ICorbelClientFactory {
public:
    virtual ~ICorbelClientFactory() = default;
    // Returns a client that isn't started yet.
    virtual Ref<ICorbelClient> Create(ConnectionSettings settings) = 0;
};

}  // namespace Corbel::V6
