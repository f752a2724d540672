#pragma once

#include <cstdint>
#include <exception>
#include <string_view>

#include <boost/describe/enum.hpp>

namespace Corbel::V6 {

// A higher level writes more.
enum class LogLevel : std::int32_t { None, Error, Warning, Info, Debug, Trace };
BOOST_DESCRIBE_ENUM(LogLevel, None, Error, Warning, Info, Debug, Trace)

// Its texts are only valid during the call that passes it on.
struct LogEntry {
    LogLevel Level = LogLevel::None;
    std::string_view Scope;  // the client's; empty for none
    std::string_view Tag;    // the class that logs
    std::string_view Message;
    std::exception_ptr Exception;
};

// Any thread may call it, also several at once.
class ICorbelLogTarget {
public:
    virtual ~ICorbelLogTarget() = default;
    virtual void Handle(const LogEntry& entry) = 0;
};

}  // namespace Corbel::V6
