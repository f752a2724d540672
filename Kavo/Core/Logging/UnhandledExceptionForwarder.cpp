/*
 * Installs two process-wide handlers, for errors the game survives and for std::terminate, and
 * puts the earlier ones back on Dispose().
 */
#include "Kavo/Core/Logging/UnhandledExceptionForwarder.h"

namespace Kavo::Core {

static const ClassLogger Log("UnhandledException");

static std::string TextOf(const std::exception_ptr& error) {
    return "Unhandled exception: " + Describe(error);
}

static void OnUnhandled(const std::exception_ptr& error) {
    // A cancelled task is an ordinary end, not an error.
    if (!IsCancellation(error)) {
        Log->Error(TextOf(error));
    }
}

[[noreturn]] static void OnTerminate() {
    Log->Fatal(TextOf(std::current_exception()));
    // A terminate handler must not return.
    std::abort();
}

void UnhandledExceptionForwarder::Created() {
    Object::Created();
    // The captures install the new handlers and keep the old ones that the calls return. The body
    // runs when the subscription is reset.
    _listening = Subscription(
        [onUnhandled = SetUnhandledErrorHandler(&OnUnhandled), onTerminate = std::set_terminate(&OnTerminate)] {
            SetUnhandledErrorHandler(onUnhandled);
            std::set_terminate(onTerminate);
        });
}

}  // namespace Kavo::Core
