#include "Backend/Realtime.h"
#include "Backend/Service.h"
#include "Base/Guid.h"
#include "Base/Uri.h"

// Live game sessions, to which players are connected while they play. A session answers each message and runs at one of
// two servers. This moves the latest one to the other server while somebody plays:
//
//     curl http://127.0.0.1:PORT/development/game-moves -d ''
namespace Backend {

namespace {

struct MatchBody {
    std::string gameType;
    OrderedMap<std::string, JsonValue> params;
};
BOOST_DESCRIBE_STRUCT(MatchBody, (), (gameType, params))

struct MatchPayload {
    std::string gameId;
    std::string gameServerAddress;
    std::string gameAccessToken;
};
BOOST_DESCRIBE_STRUCT(MatchPayload, (), (gameId, gameServerAddress, gameAccessToken))

struct Match {
    int status = 200;
    bool success = true;
    MatchPayload payload;
};
BOOST_DESCRIBE_STRUCT(Match, (), (status, success, payload))

struct GameAnswer {
    int server = 0;
    JsonValue said;
};
BOOST_DESCRIBE_STRUCT(GameAnswer, (), (server, said))

struct Game {
    std::string Player;
    std::string Host;
    int Server = 1;
    int NextServer = 1;

    static std::string PathOf(int server) { return "/game-servers/" + std::to_string(server); }
    std::string NextAddress() const { return "http://" + Host + PathOf(NextServer); }
    // False while the session moves, and at the server that it has left.
    bool Listens(const RealtimeMessage& message) const {
        return Server == NextServer && message.Path == PathOf(Server);
    }
};

std::mutex mutex;
std::map<std::string, Game> games;  // by id
std::string latest;

Answer FindGame(const Call& call) {
    (void)call.Body<MatchBody>();
    const std::lock_guard lock(mutex);
    latest = "/games/" + Guid::New().Text();
    const auto& game = games[latest] = {.Player = call.Player, .Host = call.Http.Headers.Get("Host").value()};
    return Match{.payload = {latest, game.NextAddress(), call.AllPlayers().Issue(call.Player, TokenUse::Session)}};
}

RealtimeMessage Control(const std::string& id, const std::string& control) {
    return {games.at(id).Player, id, "", {{"Control-Message", control}}};
}

Answer Move(const Call& call) {
    const std::lock_guard lock(mutex);
    const auto found = games.find(latest);
    if (found == games.end()) {
        throw Refusal(404, "no_game", "Nobody plays.");
    }
    auto& game = found->second;
    game.NextServer = 3 - game.Server;
    auto start = Control(latest, "Start-Migration");
    start.Headers["Start-Migration"] = Uri::Encode(game.NextAddress());
    call.Realtime.Send(std::move(start));
    return {};
}

void OnMessage(Realtime& realtime, const RealtimeMessage& message) {
    const std::lock_guard lock(mutex);
    const auto found = games.find(message.Destination);
    if (found == games.end() || found->second.Player != message.Player) {
        return;
    }
    auto& game = found->second;
    const auto header = [&](const char* name) {
        const auto value = message.Headers.find(name);
        return value != message.Headers.end() ? value->second : "";
    };
    if (header("Start-Migration") == "OK") {
        if (message.Path == Game::PathOf(game.Server)) {
            game.Server = game.NextServer;
            realtime.Send(Control(message.Destination, "Finish-Migration"));
        }
        return;
    }
    RealtimeMessage answer{
        game.Player, message.Destination, message.Payload, {{"Message-Entity-Type", header("Message-Entity-Type")}}};
    if (game.Listens(message)) {
        answer.Payload = Json::Write(GameAnswer{game.Server, Json::Read<JsonValue>(message.Payload)});
    } else {
        // Tells the player's client to repeat the message at the new server.
        answer.Headers["Control-Message"] = "Migrate-Message";
    }
    realtime.Send(std::move(answer));
}

const Service service({
    // The double slash is right: the game puts the service's address and this path together without removing one.
    {"POST", "/kavo-skein-corbel-service//api/v1/tickets/match", Access::Player, &FindGame},
    {"POST", "/development/game-moves", Access::Anybody, &Move},
});
const RealtimeDestination destination("/games/", &OnMessage);

}  // namespace

}  // namespace Backend
