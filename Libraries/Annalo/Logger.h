#pragma once

#include "Base/Text.h"
#include "Libraries/Annalo/LogConfig.h"

namespace Annalo {

// Writes messages under one tag, usually the name of the class that logs. It keeps the configuration that it was made
// with. Any thread may use it. A message of a disabled level costs almost nothing.
class Logger {
public:
    Logger(std::string tag, Ref<const LogConfig> config, std::int64_t defaultCategory = 0)
        : _tag(std::move(tag)), _config(std::move(config)), _defaultCategory(defaultCategory) {}

    void Trace(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Trace, message, exception);
    }
    void Debug(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Debug, message, exception);
    }
    void Info(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Info, message, exception);
    }
    void Warn(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Warn, message, exception);
    }
    void Error(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Error, message, exception);
    }
    void Fatal(std::string_view message, const std::exception_ptr& exception = nullptr) const {
        Log(LogLevel::Fatal, message, exception);
    }

    // Takes placeholders as Text::Format does, and builds the text only if the level is enabled.
    template <class... TArgs>
    void InfoFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Info, format, arguments...);
    }
    template <class... TArgs>
    void WarnFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Warn, format, arguments...);
    }
    template <class... TArgs>
    void ErrorFormat(std::string_view format, const TArgs&... arguments) const {
        LogFormat(LogLevel::Error, format, arguments...);
    }

    void Log(LogLevel level, std::string_view message, const std::exception_ptr& exception = nullptr) const;

    bool IsEnabled(LogLevel level) const { return _config->IsLogEnabled(level, _defaultCategory); }
    bool IsDebugEnabled() const { return IsEnabled(LogLevel::Debug); }
    const std::string& Tag() const { return _tag; }
    std::int64_t DefaultCategory() const { return _defaultCategory; }

private:
    template <class... TArgs>
    void LogFormat(LogLevel level, std::string_view format, const TArgs&... arguments) const {
        if (IsEnabled(level)) {
            Write(level, Text::Format(format, arguments...), nullptr);
        }
    }
    // Writes without asking again whether the level is enabled.
    void Write(LogLevel level, std::string_view message, const std::exception_ptr& exception) const;

    std::string _tag;
    Ref<const LogConfig> _config;
    std::int64_t _defaultCategory;
};

}  // namespace Annalo
