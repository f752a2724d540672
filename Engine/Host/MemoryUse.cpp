/*
 * Asks Linux for this process's memory: the pages resident now, from procfs, and the peak that the
 * kernel recorded.
 */
#include "Engine/Host/MemoryUse.h"

#include <sys/resource.h>
#include <unistd.h>

#include <fstream>

namespace Engine {

MemoryUse MemoryUse::Now() {
    std::int64_t mapped = 0;
    std::int64_t resident = 0;  // in pages
    std::ifstream("/proc/self/statm") >> mapped >> resident;
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    constexpr std::int64_t kilobyte = 1024;
    // Linux gives ru_maxrss in kilobytes.
    return {resident * sysconf(_SC_PAGESIZE), usage.ru_maxrss * kilobyte};
}

}  // namespace Engine
