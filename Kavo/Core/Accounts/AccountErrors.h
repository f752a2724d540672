#pragma once

namespace Kavo::Core::AccountErrors {

// What went wrong with a credential: the provider's own code, or the kind of error.
std::optional<std::string> CodeOf(const std::optional<std::string>& errorCode, const std::exception_ptr& exception);
// An error is one of ours; a refusal by a provider or a server that is away is a warning.
void Report(Error warning, Error error, const std::string& what, const std::optional<std::string>& errorCode,
            const std::exception_ptr& exception);

}  // namespace Kavo::Core::AccountErrors
