/*
 * Guards the pointer to the popup host: requests without a host throw, and StopUsing() accepts
 * just the current one.
 */
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"

namespace Kavo::Core {

void ShowPopupControllerCommand::StopUsing(const IShowPopupControllerCommand* executor) {
    // After StartUsing(b) has replaced a, StopUsing(a) throws and b stays.
    if (executor != _executor) {
        throw InvalidOperationError("StopUsing called with incorrect executor.");
    }
    _executor = nullptr;
}

IShowPopupControllerCommand& ShowPopupControllerCommand::Executor() const {
    if (!_executor) {
        throw InvalidOperationError(
            "ShowAsync called but no executor registered. Call StartUsing(IShowPopupControllerCommand) first.");
    }
    return *_executor;
}

}  // namespace Kavo::Core
