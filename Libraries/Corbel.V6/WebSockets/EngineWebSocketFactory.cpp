#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"

namespace Corbel::V6 {

Ref<IClientWebSocket> EngineWebSocketFactory::Create(Ref<ICorbelLoggerFactory>) {
    throw NotSupportedError("There is no WebSocket client yet.");
}

}  // namespace Corbel::V6
