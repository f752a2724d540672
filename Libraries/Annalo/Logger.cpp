/*
 * Checks the level, stamps the message with the local time and hands it to the configuration
 * within the same call.
 */
#include "Libraries/Annalo/Logger.h"

#include <ctime>

namespace Annalo {

static TimeSpan TimezoneOffset() {
    const auto now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // The offset is in seconds east of UTC, so adding it to UTC gives local time.
    return std::chrono::seconds(local.tm_gmtoff);
}

std::chrono::local_time<TimeSpan> Entry::Now() {
    // Set by the first call only, so a later switch to summer time doesn't shift the stamps.
    static const auto offset = TimezoneOffset();
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::local_time<TimeSpan>(std::chrono::floor<TimeSpan>(now) + offset);
}

void Logger::Log(LogLevel level, std::string_view message, const std::exception_ptr& exception) const {
    if (IsEnabled(level)) {
        Write(level, message, exception);
    }
}

void Logger::Write(LogLevel level, std::string_view message, const std::exception_ptr& exception) const {
    _config->Write({level, _tag, message, _defaultCategory, Entry::Now(), exception});
}

}  // namespace Annalo
