/*
 * Wraps a message in one entry that only views the strings, and hands it to the targets in turn,
 * on the caller's thread.
 */
#include "Libraries/Corbel.V6/Logging/CorbelLogger.h"

namespace Corbel::V6 {

void CorbelLogger::Write(LogLevel level, std::string_view message, const std::exception_ptr& exception) const {
    LogEntry entry{level, _scope, _tag, message, exception};
    for (const auto& target : _targets) {
        target->Handle(entry);
    }
}

}  // namespace Corbel::V6
