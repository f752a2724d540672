#pragma once

#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

class IClientWebSocket;

// Makes one socket for each connection.
class IWebSocketFactory {
public:
    virtual ~IWebSocketFactory() = default;
    virtual Ref<IClientWebSocket> Create(Ref<ICorbelLoggerFactory> loggerFactory) = 0;
};

}  // namespace Corbel::V6
