#pragma once

#include "Base/Errors.h"

namespace Corbel::V6 {

using namespace Base;

// Tells a stop from a failure: the operation met one, or came after it.
class StoppedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "StoppedException"; }
};

}  // namespace Corbel::V6
