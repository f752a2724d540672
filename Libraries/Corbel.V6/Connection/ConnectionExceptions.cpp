#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"

#include "Libraries/Corbel.V6/Http/CorbelHttpException.h"

namespace Corbel::V6 {

bool IsNotRetryableException(const std::exception_ptr& exception) {
    for (auto error = exception; error;) {
        const auto* status = As<CorbelStatusHttpException>(error);
        if (As<TransportInvalidRequestException>(error) ||
            (status && (status->HttpCode() == 401 || status->HttpCode() == 503))) {
            return true;
        }
        const auto* current = As<Exception>(error);
        error = current ? current->Cause() : nullptr;
    }
    return false;
}

}  // namespace Corbel::V6
