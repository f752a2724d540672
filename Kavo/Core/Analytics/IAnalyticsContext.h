#pragma once

namespace Kavo::Core {

// What all events tell about this run of the game. Error events ask on any thread.
class IAnalyticsContext {
public:
    virtual ~IAnalyticsContext() = default;

    virtual std::string SessionId() const = 0;
    virtual std::string FunnelId() const = 0;
    // 0 without build information.
    virtual std::int32_t BuildNumber() const = 0;
    virtual bool IsDevBuild() const = 0;
    // The segment seed as far as it is known: 0 until it was read.
    virtual std::int32_t PlayerSeed() const = 0;
    virtual std::optional<std::string> Branch() const = 0;
    virtual std::optional<std::string> VcsRevision() const = 0;
    virtual std::string Platform() const = 0;
    virtual std::string Environment() const = 0;
};

}  // namespace Kavo::Core
