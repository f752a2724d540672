#pragma once

namespace Kavo::Core::AccountErrors {

// What went wrong with a credential: the provider's own code, or the kind of error.
std::optional<std::string> CodeOf(const std::optional<std::string>& errorCode, const std::exception_ptr& exception);
// Reports `warning` if the provider refused or the server was away, and `error` for faults of the game itself.
void Report(Error warning, Error error, const std::string& what, const std::optional<std::string>& errorCode,
            const std::exception_ptr& exception);

}  // namespace Kavo::Core::AccountErrors
