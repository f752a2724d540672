#pragma once

#include "Libraries/UserService/API/LoginServiceApi.h"

namespace UserService {

// A session that is being asked for, with one of the two tokens.
struct SessionRequest {
    std::optional<std::string> LoginToken;    // after a registration
    std::optional<std::string> RefreshToken;  // of the last session
    ClientInformation Client;
    bool IsFirstRegistration = false;
};

// Answers what a player has to agree to before there can be a session.
class IUserConsentManager {
public:
    virtual ~IUserConsentManager() = default;

    // Ends when all required consents are answered and saved.
    virtual Task<> ProcessRequiredUserConsentsAsync(SessionRequest request, CancellationToken token) = 0;
    // The same exception, telling which consent was declined.
    virtual Task<ConsentDeclinedException> WithDeclinedConsentAsync(SessionRequest request,
                                                                    ConsentDeclinedException exception,
                                                                    CancellationToken token) = 0;
};

}  // namespace UserService
