/*
 * Chooses the error for a handle that can't be used: destroyed or never set.
 */
#include "Base/Handle.h"

namespace Base {

void ThrowDeadHandle(const std::type_info& type, bool wasSet) {
    if (wasSet) {
        throw DestroyedError("The " + TypeNameOf(type) + " was destroyed.");
    }
    throw InvalidOperationError("The " + TypeNameOf(type) + " is not set.");
}

}  // namespace Base
