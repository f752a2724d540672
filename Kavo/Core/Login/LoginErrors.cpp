#include "Kavo/Core/Login/LoginErrors.h"

#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Core::LoginErrors {

using namespace UserService;

template <class... TErrors>
static bool IsOneOf(const std::exception_ptr& error) {
    return (As<TErrors>(error) || ...);
}

bool IsRetryable(const std::exception_ptr& error) {
    return IsOneOf<NoResponseError, InternalErrorException, TimeoutError, TokenExpiredException>(error);
}

bool IsUserBlocked(const std::exception_ptr& error) {
    return IsOneOf<UserIsBannedException, UserIsDeletedException, UserIsSuspendedException, UserIsSelfExcludedException,
                   UserBlockedException, RestrictedLoginException>(error);
}

bool IsWarning(const std::exception_ptr& error) {
    return IsOneOf<OperationCanceled, NoResponseError, ConsentDeclinedException, ConsentRequiredException,
                   UnsupportedClientVersionException>(error);
}

bool IsInstallationTokenInvalid(const std::exception_ptr& error) {
    const auto* invalid = As<InvalidTokenException>(error);
    return invalid && invalid->ErrorCode == "invalid_installation_token";
}

}  // namespace Kavo::Core::LoginErrors
