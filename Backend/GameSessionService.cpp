#include "Backend/Realtime.h"
#include "Backend/Service.h"
#include "Base/Guid.h"
#include "Base/Uri.h"

// Games that players are connected to while they play. Each answers what it is sent, and runs at one of two servers. To
// move the latest one to the other server while somebody plays:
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
    bool IsMoving = false;

    std::string Path() const { return "/game-servers/" + std::to_string(Server); }
    std::string Address() const { return "http://" + Host + Path(); }
};

std::mutex mutex;
std::map<std::string, Game> games;  // by id
std::string latest;

Answer FindGame(const Call& call) {
    (void)call.Body<MatchBody>();
    const std::lock_guard lock(mutex);
    latest = "/games/" + Guid::New().Text();
    const auto& game = games[latest] = {.Player = call.Player, .Host = call.Http.Headers.Get("Host").value()};
    return Match{.payload = {latest, game.Address(), call.AllPlayers().Issue(call.Player, TokenUse::Session)}};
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
    auto moved = found->second;
    moved.Server = 3 - moved.Server;
    found->second.IsMoving = true;
    auto start = Control(latest, "Start-Migration");
    start.Headers["Start-Migration"] = Uri::Encode(moved.Address());
    call.Realtime.Send(std::move(start));
    return {};
}

void OnMessage(Realtime& realtime, const RealtimeMessage& message) {
    const std::lock_guard lock(mutex);
    const auto found = games.find(message.Destination);
    if (found == games.end() || message.Path != found->second.Path()) {
        return;
    }
    auto& game = found->second;
    const auto header = [&](const char* name) {
        const auto value = message.Headers.find(name);
        return value != message.Headers.end() ? value->second : "";
    };
    if (header("Start-Migration") == "OK") {
        game.Server = 3 - game.Server;
        game.IsMoving = false;
        realtime.Send(Control(message.Destination, "Finish-Migration"));
        return;
    }
    RealtimeMessage answer{
        game.Player, message.Destination, message.Payload, {{"Message-Entity-Type", header("Message-Entity-Type")}}};
    if (game.IsMoving) {
        // The player sends it again to the other server.
        answer.Headers["Control-Message"] = "Migrate-Message";
    } else {
        answer.Payload = Json::Write(GameAnswer{game.Server, Json::Read<JsonValue>(message.Payload)});
    }
    realtime.Send(std::move(answer));
}

const Service service({
    // The game joins the service's address and the path as they are.
    {"POST", "/kavo-skein-corbel-service//api/v1/tickets/match", Access::Player, &FindGame},
    {"POST", "/development/game-moves", Access::Anybody, &Move},
});
const RealtimeDestination destination("/games/", &OnMessage);

}  // namespace

}  // namespace Backend
