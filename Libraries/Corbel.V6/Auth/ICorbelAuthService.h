#pragma once

#include "Libraries/Corbel.V6/Settings/ConnectionSettings.h"
#include "Libraries/Corbel.V6/Transport/ITransportStreamFactory.h"

namespace Corbel::V6 {

struct AuthResponse {
    std::string SessionId;
    std::vector<OfferedTransport> Transports;
};

// Gets the session to which connections belong. Failures are AuthServiceExceptions; a cancellation is an
// AuthCancelledException.
class ICorbelAuthService {
public:
    virtual ~ICorbelAuthService() = default;
    // Begins a session, or prolongs the one that the settings name.
    virtual Task<AuthResponse> Authorize(ConnectionSettings settings, CancellationToken token) = 0;
    virtual Task<AuthResponse> ProlongSession(ConnectionSettings settings, std::string sessionId,
                                              CancellationToken token) = 0;
};

}  // namespace Corbel::V6
