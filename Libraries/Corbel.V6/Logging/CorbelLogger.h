/*
 * Filters messages by level and gives the rest to a list of targets. The plain functions go
 * through Log() and the …Format ones through LogFormat(). Both ask IsEnabled() first, because
 * Write() itself checks nothing. The fields are const after construction, so a logger can be
 * shared between threads without a lock; its targets must then cope with concurrent calls.
 */
#pragma once

#include <string>
#include <vector>

#include "Base/Object.h"
#include "Base/Text.h"
#include "Libraries/Corbel.V6/Logging/LogEntry.h"

namespace Corbel::V6 {

using namespace Base;

// Writes the log of one class, or of one of its objects. The functions named …Format build no text if the level
// excludes the message.
class CorbelLogger {
public:
    using Targets = std::vector<Ref<ICorbelLogTarget>>;

    // The list of targets may be empty; messages that pass the level then go nowhere.
    CorbelLogger(Targets targets, std::string scope, std::string tag, LogLevel level)
        : _targets(std::move(targets)), _scope(std::move(scope)), _tag(std::move(tag)), _level(level) {}

    void Error(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Error, message, exception);
    }
    void Warn(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Warning, message, exception);
    }
    void Info(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Info, message, exception);
    }
    void Debug(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Debug, message, exception);
    }
    void Trace(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Trace, message, exception);
    }

    // Placeholders as in Text::Format.
    template <class... TArgs>
    void WarnFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Warning, format, arguments...);
    }
    template <class... TArgs>
    void InfoFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Info, format, arguments...);
    }
    template <class... TArgs>
    void DebugFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Debug, format, arguments...);
    }
    template <class... TArgs>
    void TraceFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Trace, format, arguments...);
    }

    // Compares by the order of the enum: a logger at Warning (2) passes Error (1) and Warning (2)
    // but stops Info (3). At None (0) it stops everything from Error on.
    bool IsEnabled(LogLevel level) const { return _level >= level; }

private:
    void Log(LogLevel level, std::string_view message, const std::exception_ptr& exception) const {
        if (IsEnabled(level)) {
            Write(level, message, exception);
        }
    }
    template <class... TArgs>
    void LogFormat(LogLevel level, std::string_view format, const TArgs&... arguments) const {
        // Spares only the formatting. The arguments are evaluated by the caller in any case, so
        // costly ones need their own IsEnabled() check.
        if (IsEnabled(level)) {
            // The formatted text is a temporary that lives until Write() returns, which is as long
            // as the entry's view of it is used. No exception can be passed this way.
            Write(level, Text::Format(format, arguments...), nullptr);
        }
    }
    void Write(LogLevel level, std::string_view message, const std::exception_ptr& exception) const;

    const Targets _targets;
    const std::string _scope;
    const std::string _tag;
    const LogLevel _level;
};

}  // namespace Corbel::V6
