/*
 * Passes the text on unchanged, adding no line end, and flushes after each write.
 */
#include "Libraries/Annalo/ConsoleTarget.h"

#include <cstdio>

namespace Annalo {

void ConsoleTarget::Write(std::string_view content) {
    std::fwrite(content.data(), 1, content.size(), stdout);
    std::fflush(stdout);
}

}  // namespace Annalo
