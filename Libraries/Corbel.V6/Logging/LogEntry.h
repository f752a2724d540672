#pragma once

#include <cstdint>
#include <exception>
#include <string_view>

#include <boost/describe/enum.hpp>

namespace Corbel::V6 {

// A higher one writes more.
enum class LogLevel : std::int32_t { None, Error, Warning, Info, Debug, Trace };
BOOST_DESCRIBE_ENUM(LogLevel, None, Error, Warning, Info, Debug, Trace)

// Its texts live as long as the call that hands it on.
struct LogEntry {
    LogLevel Level = LogLevel::None;
    std::string_view Scope;  // the client's; empty for none
    std::string_view Tag;    // the class that logs
    std::string_view Message;
    std::exception_ptr Exception;
};

// Called on any thread, on several at once.
class ICorbelLogTarget {
public:
    virtual ~ICorbelLogTarget() = default;
    virtual void Handle(const LogEntry& entry) = 0;
};

}  // namespace Corbel::V6
