/*
 * Sorts failures of account operations into expected ones and faults, and finds a code that names
 * them. A provider's code comes before the exception in both functions.
 */
#include "Kavo/Core/Accounts/AccountErrors.h"

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/Login/LoginErrors.h"

namespace Kavo::Core::AccountErrors {

std::optional<std::string> CodeOf(const std::optional<std::string>& errorCode, const std::exception_ptr& exception) {
    return errorCode || !exception ? errorCode : ErrorTypeOf(exception);
}

void Report(Error warning, Error error, const std::string& what, const std::optional<std::string>& errorCode,
            const std::exception_ptr& exception) {
    // Only an exception without a provider's code, and which the login rules don't count as a
    // warning, is an error.
    if (exception && !errorCode && !LoginErrors::IsWarning(exception)) {
        ErrorHandler::Report(error, what + " failed", exception);
    } else {
        // Null if the exception is of another type; the message then stays empty.
        const auto* reason = As<Exception>(exception);
        ErrorHandler::Report(warning,
                             what + " failed: " + errorCode.value_or("") + " " + (reason ? reason->Message() : ""));
    }
}

}  // namespace Kavo::Core::AccountErrors
