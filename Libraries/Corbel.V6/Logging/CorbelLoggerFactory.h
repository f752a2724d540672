#pragma once

#include <map>
#include <mutex>

#include "Libraries/Corbel.V6/Logging/CorbelLogger.h"

namespace Corbel::V6 {

// How one client logs.
struct CorbelLogConfiguration {
    std::string Scope;  // stands before the tags and names the client
    LogLevel Level = LogLevel::Warning;
    CorbelLogger::Targets Targets;
};

// Gives the objects of one client their loggers. Each object asks for its logger once and keeps it.
class ICorbelLoggerFactory {
public:
    virtual ~ICorbelLoggerFactory() = default;

    // The logger that all objects of class T share.
    template <class T>
    Ref<const CorbelLogger> Create() {
        return SharedLogger(TypeNameOf<T>());
    }
    // Makes a logger for this object alone. Its lines carry a number, for classes of which several objects live at
    // once.
    template <class T>
    Ref<const CorbelLogger> CreateTracked() {
        return TrackedLogger(TypeNameOf<T>());
    }

protected:
    virtual Ref<const CorbelLogger> SharedLogger(std::string typeName) = 0;
    virtual Ref<const CorbelLogger> TrackedLogger(std::string typeName) = 0;
};

class CorbelLoggerFactory : public ICorbelLoggerFactory {
public:
    // Without a configuration nothing is written.
    explicit CorbelLoggerFactory(CorbelLogConfiguration configuration = {.Level = LogLevel::None})
        : _configuration(std::move(configuration)) {}

protected:
    Ref<const CorbelLogger> SharedLogger(std::string typeName) override;
    Ref<const CorbelLogger> TrackedLogger(std::string typeName) override;

private:
    Ref<const CorbelLogger> MakeLogger(std::string tag) const;

    const CorbelLogConfiguration _configuration;
    std::mutex _mutex;
    std::map<std::string, Ref<const CorbelLogger>> _shared;  // by tag
    std::map<std::string, int> _tracked;                     // the number of loggers made, by type name
};

// A type's name without namespaces, also those of its arguments: "StreamCodec<CorbelMessage,string>".
std::string ShortTypeName(std::string_view name);

}  // namespace Corbel::V6
