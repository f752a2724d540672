#pragma once

#include <optional>
#include <string>

#include "Base/Errors.h"

namespace Corbel::V6 {

using namespace Base;

// A server's answer, or a setting, is not what it has to be.
class CorbelValidationException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "CorbelValidationException"; }
};

// Throws if an optional value, a reference or a function is empty.
template <class T>
void NotNull(const T& value, const std::string& fieldName) {
    if (!value) {
        throw CorbelValidationException("Field '" + fieldName + "' is null");
    }
}

// Throws if the text is missing, empty or only white space.
void NotBlank(const std::optional<std::string>& value, const std::string& fieldName);

// Throws unless both ids are equal. Two empty ids are equal; letter case counts.
void TenantIdEquals(const std::string& localTenantId, const std::string& authTenantId);

}  // namespace Corbel::V6
