#pragma once

#include "Libraries/Halcy.Api/ApiExceptions.h"

namespace UserService {

using namespace Halcy::Api;

// The body of a refusal.
struct UserServiceErrorResponse {
    std::string code;
    std::string message;
    std::string incidentId;
    std::string supportToken;
};
BOOST_DESCRIBE_STRUCT(UserServiceErrorResponse, (), (code, message, incidentId, supportToken))

// A user service has refused a call. The same code means different errors in different services, so each client turns
// its codes into the exceptions below. Unknown codes stay this exception.
class UserServiceApiException : public ApiResponseException {
public:
    UserServiceApiException(std::string methodName, UserServiceErrorResponse error, HttpResponse response);
    const char* TypeName() const noexcept override { return "UserServiceApiException"; }

    const std::string MethodName;  // the client's method
    const std::string ErrorCode;
    const std::string ErrorDescription;
    const std::string IncidentId;
    // A text that a blocked player can tell the support; empty for most errors.
    const std::string SupportToken;
};

// A service has refused a call, and the answer has no error body.
class UserServiceApiResponseException : public ApiResponseException {
public:
    using ApiResponseException::ApiResponseException;
    const char* TypeName() const noexcept override { return "UserServiceApiResponseException"; }
};

// A successful answer lacks what was asked for.
class InvalidServerResponseException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "InvalidServerResponseException"; }
};

#define USER_SERVICE_EXCEPTION(NAME, BASE)               \
    class NAME : public BASE {                           \
    public:                                              \
        using BASE::BASE;                                \
        const char* TypeName() const noexcept override { \
            return #NAME;                                \
        }                                                \
    }

// Faults of the service itself
USER_SERVICE_EXCEPTION(UnhandledException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InternalErrorException, UserServiceApiException);
USER_SERVICE_EXCEPTION(DataCenterMismatchException, UserServiceApiException);

// Faults in the request
USER_SERVICE_EXCEPTION(InvalidClientInputException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidRequestParametersException, UserServiceApiException);
USER_SERVICE_EXCEPTION(OperationNotSupportedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidMultitenantException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MissingMultitenantException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidRequiredTenantIdHeaderException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MissingRequiredTenantIdHeaderException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnknownApplicationException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnknownClientTypeException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnsupportedClientVersionException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidTimeZoneFormatException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidLanguageFormatException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnknownPlatformTypeNameException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnknownContainerTypeNameException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnknownMarketTypeNameException, UserServiceApiException);

// Players who can't log in
USER_SERVICE_EXCEPTION(UserDoesNotExistException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserBlockedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserStatusInactiveException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserIsDeletedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserIsBannedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserIsSuspendedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserIsInMaintenanceException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserIsSelfExcludedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(RestrictedLoginException, UserServiceApiException);
USER_SERVICE_EXCEPTION(LastLoginDataNotFoundException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConsentRequiredException, UserServiceApiException);

// The server doesn't say which consent was declined. That is looked up later and stored in a copy of this exception.
class ConsentDeclinedException : public UserServiceApiException {
public:
    using UserServiceApiException::UserServiceApiException;
    const char* TypeName() const noexcept override { return "ConsentDeclinedException"; }

    std::string ConsentType;
    std::string DeclinedResourceID;
};

// Credentials that can't be linked
USER_SERVICE_EXCEPTION(UserReachedConnectLimitException, UserServiceApiException);
USER_SERVICE_EXCEPTION(CredentialAlreadyLinkedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(LinkingDeletedCredentialException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConnectToItselfException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MergeLimitReachedException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MergeDeletedCredentialException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MergeUserIsDisabledException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MergeUserToItselfException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MultiMergeException, UserServiceApiException);

// Tokens that aren't accepted
USER_SERVICE_EXCEPTION(TokenException, UserServiceApiException);
USER_SERVICE_EXCEPTION(TokenExpiredException, TokenException);
USER_SERVICE_EXCEPTION(LoginTokenExpiredException, TokenExpiredException);
USER_SERVICE_EXCEPTION(InvalidTokenException, TokenException);
USER_SERVICE_EXCEPTION(LoginTokenGeneratingException, TokenException);
USER_SERVICE_EXCEPTION(InstallationTokenGeneratingException, TokenException);
USER_SERVICE_EXCEPTION(TokenUntrustedClientException, TokenException);
USER_SERVICE_EXCEPTION(TokenDoesNotContainRequiredClaimsException, TokenException);
USER_SERVICE_EXCEPTION(MissingRequiredClaimsInstallationTokenException, UserServiceApiException);

}  // namespace UserService
