#include "Backend/Registration.h"

// Registers and links the credentials of other companies. Any token is taken for a real one, and the same token is the
// same player; a code that works only once, too.
namespace Backend {

namespace {

enum class ConnectType : std::uint8_t { Merge, Link };
BOOST_DESCRIBE_ENUM(ConnectType, Merge, Link)

struct Evaluation {
    bool connectAvailable = true;
    // A ConnectType, which the game reads as a number.
    int connectType = 0;
};
BOOST_DESCRIBE_STRUCT(Evaluation, (), (connectAvailable, connectType))

struct CredentialService {
    std::string_view Path;
    // The credential's type, as the game names it.
    std::string Type;
    // The error code for a credential that the player has already.
    std::string OwnCredential;
};

const CredentialService& ServiceOf(const Call& call) {
    static const CredentialService services[] = {
        {"/google-user-registration-service/", "googleId", "10109"},
        {"/google-play-games-user-registration-service/", "googlePlayGamesId", "18302"},
        {"/appleid-user-registration-service/", "appleId", "10109"},
        {"/apple-game-center-user-registration-service/", "appleGameCenterId", "18302"},
        {"/facebook-user-registration-service/", "facebookId", "10111"},
        {"/external-user-registration-service/", "externalId", "-315007"},
    };
    return *std::ranges::find_if(
        services, [&](const CredentialService& service) { return call.Http.Path.starts_with(service.Path); });
}

std::string TokenOf(const Call& call) {
    if (const auto code = call.Http.QueryValue("googleAuthCode")) {
        return *code;
    }
    const auto body = call.Body<OrderedMap<std::string, JsonValue>>();
    // The signature differs at each login, so the player's id identifies him.
    const auto player = body.find("teamPlayerId");
    const auto token = player != body.end() ? player : body.begin();
    if (token == body.end() || !token->second.is_string() || token->second.get_string().empty()) {
        throw Refusal(400, "invalid_request", "The credential is missing.");
    }
    return std::string(token->second.get_string());
}

Answer Register(const Call& call) {
    const auto players = call.AllPlayers();
    const auto [player, isNew] = players.FindOrCreate(ServiceOf(call).Type, TokenOf(call));
    return Registration{players.Issue(player, TokenUse::Login), isNew};
}

// Tells the game whether the credential is free to be linked, or belongs to another player. Refuses one that the player
// has already.
Answer Evaluate(const Call& call) {
    const auto& service = ServiceOf(call);
    const auto owner = call.AllPlayers().Find(service.Type, TokenOf(call));
    if (owner == call.Player) {
        throw Refusal(409, service.OwnCredential, "The player has it already.");
    }
    return Evaluation{.connectType = static_cast<int>(owner ? ConnectType::Merge : ConnectType::Link)};
}

Answer Connect(const Call& call) {
    Evaluate(call);
    call.AllPlayers().Link(call.Player, ServiceOf(call).Type, TokenOf(call));
    return {};
}

// RegisterExternal and RegisterDevice also give the device an installation token, with which its guest is that player.
Answer RegisterExternal(const Call& call) {
    const auto players = call.AllPlayers();
    const auto [player, isNew] = players.FindOrCreate(ServiceOf(call).Type, TokenOf(call));
    return Registration{players.Issue(player, TokenUse::Login), isNew, players.NewInstallation(player)};
}

struct DeviceBody {
    std::string guid;
    std::string installationToken;
};
BOOST_DESCRIBE_STRUCT(DeviceBody, (), (guid, installationToken))

Answer RegisterDevice(const Call& call) {
    const auto players = call.AllPlayers();
    const auto device = call.Body<DeviceBody>();
    if (const auto guest = players.Find(Credential::Guest, device.installationToken)) {
        players.Link(*guest, Credential::Device, device.guid);
    }
    const auto [player, isNew] = players.FindOrCreate(Credential::Device, device.guid);
    return Registration{players.Issue(player, TokenUse::Login), isNew, players.NewInstallation(player)};
}

Answer ForceLinkDevice(const Call& call) {
    call.AllPlayers().Link(call.Player, Credential::Device, call.Body<DeviceBody>().guid);
    return {};
}

const Service credentials({
    {"POST", "/google-user-registration-service/registration/*/idtoken", Access::Anybody, &Register},
    {"POST", "/google-user-registration-service/connect/*/idtoken", Access::Player, &Connect},
    {"POST", "/google-user-registration-service/connect/*/evaluation/idtoken", Access::Player, &Evaluate},
    {"POST", "/google-play-games-user-registration-service/registration/*/authCode", Access::Anybody, &Register},
    {"POST", "/google-play-games-user-registration-service/connect/*/authCode", Access::Player, &Connect},
    {"GET", "/google-play-games-user-registration-service/connect/*/evaluation/authCode", Access::Player, &Evaluate},
    {"POST", "/appleid-user-registration-service/registration/*/*", Access::Anybody, &Register},
    {"POST", "/appleid-user-registration-service/connect/*/*", Access::Player, &Connect},
    {"POST", "/appleid-user-registration-service/connect/*/evaluation/identitytoken", Access::Player, &Evaluate},
    {"POST", "/apple-game-center-user-registration-service/registration/*/signature", Access::Anybody, &Register},
    {"POST", "/apple-game-center-user-registration-service/connect/*/signature", Access::Player, &Connect},
    {"POST", "/apple-game-center-user-registration-service/connect/*/evaluation/signature", Access::Player, &Evaluate},
    {"POST", "/facebook-user-registration-service/registration/*/*", Access::Anybody, &Register},
    {"POST", "/facebook-user-registration-service/v2/connect/*/*", Access::Player, &Connect},
    {"POST", "/facebook-user-registration-service/v2/connect/*/evaluation/*", Access::Player, &Evaluate},
    {"POST", "/external-user-registration-service/public/registration/external-token", Access::Anybody,
     &RegisterExternal},
    {"POST", "/mobile-user-registration-service/migration/registration/*", Access::Anybody, &RegisterDevice},
    {"POST", "/mobile-user-registration-service/secure/*/forceLink", Access::Player, &ForceLinkDevice},
});

}  // namespace

}  // namespace Backend
