/*
 * Hands out two kinds of token: an installation token, which the device keeps, and a login token,
 * which LoginService exchanges for a session. Register creates a player with both, and Refresh
 * finds the player by the installation token to issue a new login token. The other two routes need
 * a player who is known already, and change or add what leads to him.
 */
#include "Backend/Registration.h"

// Guests: a device gets a token at its first start, and logs in with it from then on.
namespace Backend {

namespace {

struct InstallationTokenBody {
    std::string installationToken;
};
BOOST_DESCRIBE_STRUCT(InstallationTokenBody, (), (installationToken))

std::string TokenOf(const Call& call) {
    auto token = call.Body<InstallationTokenBody>().installationToken;
    // Refused here, before Refresh searches for it or ForceLink ties a player to it.
    if (token.empty()) {
        throw Refusal(400, "invalid_request", "The installation token is missing.");
    }
    return token;
}

Answer Register(const Call& call) {
    const auto players = call.AllPlayers();
    const auto player = players.Create();
    return Registration{players.Issue(player, TokenUse::Login), true, players.NewInstallation(player)};
}

Answer Refresh(const Call& call) {
    const auto token = TokenOf(call);
    const auto players = call.AllPlayers();
    const auto player = players.Find(Credential::Guest, token);
    if (!player) {
        throw Refusal(404, "user_does_not_exist");
    }
    // The device keeps its installation token; only the login token is new. The flag is true only
    // in Register, where the player has just been created.
    return Registration{players.Issue(*player, TokenUse::Login), false, token};
}

// Makes the device's token lead to the player who asks.
Answer ForceLink(const Call& call) {
    call.AllPlayers().Link(call.Player, Credential::Guest, TokenOf(call));
    return {};
}

// Gives the player who asks another installation token, without creating a player.
Answer Recover(const Call& call) {
    return InstallationTokenBody{call.AllPlayers().NewInstallation(call.Player)};
}

const Service service({
    {"POST", "/installation-id-user-registration-service/public/v1/registration", Access::Anybody, &Register},
    {"POST", "/installation-id-user-registration-service/public/v1/registration/refresh", Access::Anybody, &Refresh},
    {"POST", "/installation-id-user-registration-service/public/v1/connect/force", Access::Player, &ForceLink},
    {"GET", "/installation-id-user-registration-service/public/v1/recover", Access::Player, &Recover},
});

}  // namespace

}  // namespace Backend
