#pragma once

namespace Kavo::Core {

// Where the game's servers are. Both addresses end in "/".
class IServerConfig {
public:
    virtual ~IServerConfig() = default;
    // The address of all services but that of the game sessions.
    virtual std::string HalcyBaseUrl() const = 0;
    // The address of the service for game sessions.
    virtual std::string SkeinBaseUrl() const = 0;
};

class ServerConfig final : public Object, public IServerConfig {
public:
    // Takes the address of the server, with a "/" at its end.
    explicit ServerConfig(std::string baseUrl) : _baseUrl(std::move(baseUrl)) {}

    std::string HalcyBaseUrl() const override { return _baseUrl; }
    std::string SkeinBaseUrl() const override { return _baseUrl + "kavo-skein-corbel-service/"; }

private:
    const std::string _baseUrl;
};

}  // namespace Kavo::Core
