#pragma once

#include "Libraries/Corbel.V6/Settings/ConnectionSettings.h"

namespace Kavo::Core {

// What came of a connect: the connection, or why there is none.
struct SkeinConnectionResult {
    std::exception_ptr Exception;
    std::optional<Corbel::V6::ConnectionSettings> ConnectionSettings;

    bool IsSuccessful() const { return !Exception; }
    bool IsCanceled() const { return Exception && IsCancellation(Exception); }
    bool IsFailed() const { return Exception && !IsCancellation(Exception); }
};

}  // namespace Kavo::Core
