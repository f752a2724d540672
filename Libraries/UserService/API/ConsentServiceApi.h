#pragma once

#include "Libraries/UserService/IUserInfoProvider.h"
#include "Libraries/UserService/Login/IUserConsentManager.h"

namespace UserService {

struct ConsentToSave {
    std::string consent;
    std::int32_t versionId = 0;
    ConsentAnswers parameters;
};
BOOST_DESCRIBE_STRUCT(ConsentToSave, (), (consent, versionId, parameters))

// Reads and saves a player's consents before he has a session: a token in the request identifies him. It continues on
// any thread. It must not hold the authorized HTTP service, because that holds the session, which holds the consents.
class ConsentServiceApi final : public UserServiceApiBase {
public:
    ConsentServiceApi(const std::string& baseUrl, Ref<IHttpService> unauthorizedHttpService);

    Task<std::vector<Consent>> GetConsentInfoAsync(SessionRequest request, CancellationToken token);
    Task<> SaveUserConsentAnswerAsync(SessionRequest request, ConsentToSave consent, CancellationToken token);
    Task<> SaveUserConsentBatchAsync(SessionRequest request, std::vector<ConsentToSave> consents,
                                     CancellationToken token);
};

// Reads and changes the current player's answers.
class ConsentParametersApi final : public UserServiceApiBase {
public:
    ConsentParametersApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService);

    Task<Consent> GetConsentByNameAsync(std::string consentName, std::string clientType, std::string clientVersion,
                                        CancellationToken token = {});
    Task<> UpdateConsentParametersAsync(std::string consentName, ConsentAnswers parameters,
                                        CancellationToken token = {});
};

}  // namespace UserService
