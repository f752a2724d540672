#pragma once

#include "Kavo/Core/Network/IServerConfig.h"

namespace Kavo::Features::Accounts {

// How the game is registered with Facebook. The values stand in Settings/FacebookAuth.
struct FacebookAuthSettings {
    // The address of Facebook's programming interface, without a "/" at its end. If it is empty, the game's server
    // stands in.
    std::string GraphHost;
    std::string AppId;
    std::string ClientToken;
};
BOOST_DESCRIBE_STRUCT(FacebookAuthSettings, (), (GraphHost, AppId, ClientToken))

class FacebookAuthConfig final : public Object {
public:
    explicit FacebookAuthConfig(Ref<IServerConfig> server) : _server(std::move(server)) {}

    // The address of a user's picture, to which the caller adds a user's token; empty without an id.
    std::optional<std::string> PictureUrl(std::string_view facebookUserId) const;
    // The address of a user's picture with the game's own token, for when there is no user's token.
    std::string PictureUrlForGame(std::string_view facebookUserId) const;

private:
    std::string GraphUrl() const;

    const Ref<IServerConfig> _server;
    const Ref<const FacebookAuthSettings> _settings = Assets::Load<FacebookAuthSettings>("Settings/FacebookAuth");
};

}  // namespace Kavo::Features::Accounts
