#pragma once

#include "Libraries/UserService/API/LoginServiceApi.h"

namespace UserService {

// A request for a session, with one of the two tokens.
struct SessionRequest {
    std::optional<std::string> LoginToken;    // given by a registration
    std::optional<std::string> RefreshToken;  // given by the last session
    ClientInformation Client;
    bool IsFirstRegistration = false;
};

// Has the player answer the consents that a session needs.
class IUserConsentManager {
public:
    virtual ~IUserConsentManager() = default;

    // Ends when all required consents are answered and saved.
    virtual Task<> ProcessRequiredUserConsentsAsync(SessionRequest request, CancellationToken token) = 0;
    // Returns the exception with the name of the declined consent.
    virtual Task<ConsentDeclinedException> WithDeclinedConsentAsync(SessionRequest request,
                                                                    ConsentDeclinedException exception,
                                                                    CancellationToken token) = 0;
};

}  // namespace UserService
