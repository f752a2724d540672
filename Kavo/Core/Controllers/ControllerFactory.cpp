/*
 * Builds controllers from the held scope and reports a failure before passing it on.
 */
#include "Kavo/Core/Controllers/ControllerFactory.h"

namespace Kavo::Core {

Ref<ControllerBase> ControllerFactory::Create(const ControllerType& type) {
    try {
        return type.Make(*_scope);
    } catch (const OperationCanceled&) {
        // Cancellation is no failure, so it passes by the report below.
        throw;
    } catch (...) {
        ErrorHandler::Report(Errors::Controllers::InstantiationFailedError,
                             "Failed to instantiate controller " + type.Name(), std::current_exception());
        throw;
    }
}

}  // namespace Kavo::Core
