#pragma once

namespace Kavo::Core {

// Stored or cached data could not be read. Whoever publishes this lets the same error reach its caller.
struct CacheErrorEvent {
    std::exception_ptr Exception;
    // What failed to load, and from where.
    std::string Context;
};

}  // namespace Kavo::Core
