#pragma once

namespace UserService {

using namespace Base;

struct DeepLink {
    std::string Url;
    std::string Type;
};

// Facts about the client, which the game provides for the services. A login needs all texts.
class IClientInfo {
public:
    virtual ~IClientInfo() = default;
    virtual std::string ClientVersion() const = 0;
    // The link that the app was opened with.
    virtual DeepLink Link() const = 0;
    virtual std::string ClientLanguage() const = 0;
    virtual std::string ContainerType() const = 0;
    virtual std::string PlatformType() const = 0;
    virtual std::string MarketType() const = 0;
    // The id that the attribution service has given this installation.
    virtual Task<std::string> GetAppsflyerIdAsync() = 0;
};

}  // namespace UserService
