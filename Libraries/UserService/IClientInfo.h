#pragma once

namespace UserService {

using namespace Base;

struct DeepLink {
    std::string Url;
    std::string Type;
};

// What the services want to know of the client. The game tells it; a login needs all of the texts.
class IClientInfo {
public:
    virtual ~IClientInfo() = default;
    virtual std::string ClientVersion() const = 0;
    // The one that the app was opened with.
    virtual DeepLink Link() const = 0;
    virtual std::string ClientLanguage() const = 0;
    virtual std::string ContainerType() const = 0;
    virtual std::string PlatformType() const = 0;
    virtual std::string MarketType() const = 0;
    // Of the attribution service.
    virtual Task<std::string> GetAppsflyerIdAsync() = 0;
};

}  // namespace UserService
