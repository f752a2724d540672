#pragma once

namespace Kavo::Core {

// Recent log lines for a support report.
class ILogsProvider {
public:
    virtual ~ILogsProvider() = default;
    // UTF-8, one text for each place that keeps logs: `count` is how many places to read, not how many lines.
    virtual std::vector<std::string> GetLastLogs(std::int32_t count) = 0;
};

}  // namespace Kavo::Core
