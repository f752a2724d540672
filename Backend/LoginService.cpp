/*
 * Turns a login token or a refresh token into a session. Login and Refresh differ only in how they
 * find the player and which refresh token they pass on; both end in Begin, which can still refuse
 * the player and otherwise issues the session token. GetUser then describes the player to whom a
 * session belongs.
 */
#include "Backend/Consents.h"
#include "Base/Crypto.h"

// Exchanges the token of a registration, or that of an earlier session, for a session.
namespace Backend {

namespace {

// Shared by both routes: Login reads loginToken, and Refresh reads refreshToken.
struct LoginBody {
    std::string clientType;
    std::string clientVersion;
    std::string loginToken;
    std::string refreshToken;
};
BOOST_DESCRIBE_STRUCT(LoginBody, (), (clientType, clientVersion, loginToken, refreshToken))

struct Session {
    std::string sessionToken;
    std::string refreshToken;
    std::string userReferenceId;
};
BOOST_DESCRIBE_STRUCT(Session, (), (sessionToken, refreshToken, userReferenceId))

struct User {
    std::string userId;
    std::string sessionId;
    std::string credentialType;
    std::string credentialValue;
    std::vector<std::string> activeCredentialTypes;
};
BOOST_DESCRIBE_STRUCT(User, (), (userId, sessionId, credentialType, credentialValue, activeCredentialTypes))

std::string SecondsOf(TokenUse use) {
    return std::to_string(std::lround(ToSeconds(Players::LifetimeOf(use))));
}

// Runs for refreshed sessions too, so a deleted account or a missing consent stops a player at the
// next refresh, not just at a new login. Deletion is checked first, so a deleted player isn't
// asked for consents.
Answer Begin(const Call& call, const std::string& player, std::string refreshToken) {
    if (call.AllPlayers().IsDeleted(player)) {
        throw Refusal(403, "10114", "The account was deleted.");
    }
    switch (ConsentsOf(call, player)) {
        case ConsentStatus::Required:
            throw Refusal(403, "10116", "Something is left to agree to.");
        case ConsentStatus::Declined:
            throw Refusal(403, "10117", "The player has declined a consent.");
        case ConsentStatus::Accepted:
            break;
    }
    Answer answer(
        Session{call.AllPlayers().Issue(player, TokenUse::Session), std::move(refreshToken), "reference-" + player});
    // The lifetimes go out as whole seconds in headers, since the body has no field for them.
    answer.Headers = {{"X-SessionToken-Ttl", SecondsOf(TokenUse::Session)},
                      {"X-RefreshToken-Ttl", SecondsOf(TokenUse::Refresh)}};
    return answer;
}

Answer Login(const Call& call) {
    const auto players = call.AllPlayers();
    const auto player = players.Owner(call.Body<LoginBody>().loginToken, TokenUse::Login);
    if (!player) {
        throw Refusal(401, "10101", "The login token has expired.");
    }
    return Begin(call, *player, players.Issue(*player, TokenUse::Refresh));
}

Answer Refresh(const Call& call) {
    auto token = call.Body<LoginBody>().refreshToken;
    const auto player = call.AllPlayers().Owner(token, TokenUse::Refresh);
    if (!player) {
        throw Refusal(401, "10104", "The refresh token is unknown.");
    }
    // The same refresh token goes back to the client; only the session token is new.
    return Begin(call, *player, std::move(token));
}

Answer GetUser(const Call& call) {
    User user{.userId = call.Player,
              .sessionId = Crypto::Hex(Crypto::Sha1(*call.Http.Headers.Get("Authorization"))),
              .credentialType = Credential::Guest};
    for (const auto& credential : call.AllPlayers().CredentialsOf(call.Player)) {
        // Guest and device credentials are left out, so the list is empty for a player who has
        // nothing else.
        if (credential.Type != Credential::Guest && credential.Type != Credential::Device) {
            user.activeCredentialTypes.push_back(credential.Type);
        }
    }
    return user;
}

const Service service({
    {"POST", "/login-service/v2/login/mobile", Access::Anybody, &Login},
    {"POST", "/login-service/v2/refresh/mobile", Access::Anybody, &Refresh},
    {"GET", "/login-service/me", Access::Player, &GetUser},
});

}  // namespace

}  // namespace Backend
