#pragma once

#include "Base/Errors.h"

namespace Corbel::V6 {

using namespace Base;

// Thrown by an operation that a stop has ended, or that came after a stop, so that callers can tell this from a
// failure.
class StoppedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "StoppedException"; }
};

}  // namespace Corbel::V6
