#pragma once

#include "Kavo/Core/Network/IServerConfig.h"

namespace Kavo::Features::Accounts {

// As the company knows the game; see Settings/FacebookAuth.
struct FacebookAuthSettings {
    // Of its programming interface, without a "/" at its end. An empty one means that the game's server stands in.
    std::string GraphHost;
    std::string AppId;
    std::string ClientToken;
};
BOOST_DESCRIBE_STRUCT(FacebookAuthSettings, (), (GraphHost, AppId, ClientToken))

class FacebookAuthConfig final : public Object {
public:
    explicit FacebookAuthConfig(Ref<IServerConfig> server) : _server(std::move(server)) {}

    // Of a user's picture, for who adds the token of a user; empty without an id.
    std::optional<std::string> PictureUrl(std::string_view facebookUserId) const;
    // The same for a game without a user: a picture of any size.
    std::string PictureUrlForGame(std::string_view facebookUserId) const;

private:
    std::string GraphUrl() const;

    const Ref<IServerConfig> _server;
    const Ref<const FacebookAuthSettings> _settings = Assets::Load<FacebookAuthSettings>("Settings/FacebookAuth");
};

}  // namespace Kavo::Features::Accounts
