#pragma once

#include <cstdint>

namespace Engine {

// What this process takes of the device, in bytes; 0 where the system doesn't tell.
struct MemoryUse {
    std::int64_t Used = 0;
    std::int64_t Reserved = 0;  // the most that it used so far

    static MemoryUse Now();
};

}  // namespace Engine
