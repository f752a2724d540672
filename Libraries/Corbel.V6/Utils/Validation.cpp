/*
 * Checks text values and returns quietly or throws a CorbelValidationException, whose message does
 * not quote the value.
 */
#include "Libraries/Corbel.V6/Utils/Validation.h"

#include "Base/Text.h"

namespace Corbel::V6 {

void NotBlank(const std::optional<std::string>& value, const std::string& fieldName) {
    // Comes first because the dereference below needs a value to be there.
    NotNull(value, fieldName);
    if (Text::Trim(*value).empty()) {
        throw CorbelValidationException("Field '" + fieldName + "' is blank");
    }
}

void TenantIdEquals(const std::string& localTenantId, const std::string& authTenantId) {
    if (localTenantId != authTenantId) {
        throw CorbelValidationException("TenantId got from auth is not equal to TenantId in local settings");
    }
}

}  // namespace Corbel::V6
