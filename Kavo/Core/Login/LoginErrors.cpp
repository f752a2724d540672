/*
 * Sorts login errors by type, status and error code into groups that decide what happens next. The
 * groups are not exclusive: an unsupported client version is both final and a warning. IsFinal()
 * builds on IsUserBlocked(), and IsRetryable() asks IsFinal() first.
 */
#include "Kavo/Core/Login/LoginErrors.h"

#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Core::LoginErrors {

using namespace UserService;

template <class... TErrors>
static bool IsOneOf(const std::exception_ptr& error) {
    // Stops at the first type that fits; the order of the types doesn't change the result.
    return (As<TErrors>(error) || ...);
}

bool IsRetryable(const std::exception_ptr& error) {
    // Comes before the status, so that a final error is not retried even if it came with a 503.
    if (IsFinal(error)) {
        return false;
    }
    const auto* refusal = As<ApiResponseException>(error);
    // Without a response the status is 0, which fits none of the numbers below, and the type alone
    // decides.
    const int status = refusal ? refusal->Response.StatusCode : 0;
    // For example, 503 and 429 are tried again, while 400 is not, unless the error's type is in
    // the list.
    return status >= 500 || status == 404 || status == 408 || status == 429 ||
           IsOneOf<NoResponseError, TimeoutError, InternalErrorException, UnhandledException, TokenExpiredException,
                   UserServiceApiResponseException, InvalidApiResponseException, InvalidServerResponseException>(error);
}

bool IsUserBlocked(const std::exception_ptr& error) {
    return IsOneOf<UserIsBannedException, UserIsDeletedException, UserIsSuspendedException, UserIsSelfExcludedException,
                   UserBlockedException, RestrictedLoginException>(error);
}

bool IsFinal(const std::exception_ptr& error) {
    return IsUserBlocked(error) || As<UnsupportedClientVersionException>(error);
}

bool IsWarning(const std::exception_ptr& error) {
    return IsOneOf<OperationCanceled, NoResponseError, ConsentDeclinedException, ConsentRequiredException,
                   UnsupportedClientVersionException>(error);
}

bool IsInstallationTokenInvalid(const std::exception_ptr& error) {
    const auto* invalid = As<InvalidTokenException>(error);
    // The code is compared too, because GuestSessionAuthenticator removes the installation token
    // on this answer. Another invalid token must not cost the player that.
    return invalid && invalid->ErrorCode == "invalid_installation_token";
}

}  // namespace Kavo::Core::LoginErrors
