/*
 * Swaps the process-wide TZ variable and puts it back; tzset() makes the C library take up each
 * change.
 */
#include "Base/Testing/TestTimeZone.h"

#include <cstdlib>
#include <ctime>

namespace Base {

TestTimeZone::TestTimeZone(const char* zone) {
    if (const char* old = std::getenv("TZ")) {
        // Copied, because setenv() may invalidate what getenv() returned.
        _old = old;
    }
    setenv("TZ", zone, 1);
    tzset();
}

TestTimeZone::~TestTimeZone() {
    _old ? setenv("TZ", _old->c_str(), 1) : unsetenv("TZ");
    tzset();
}

}  // namespace Base
