#include "Backend/Realtime.h"
#include "Backend/Service.h"

// Tells the game where to connect for pushed messages. Each player has his own destination there, and gets a test
// message every minute. This sends another one to the player who connected last, or to the one that it names:
//
//     curl http://127.0.0.1:PORT/development/messages -d '{"type": "gift", "payload": {"coins": 5}}'
namespace Backend {

namespace {

struct Match {
    std::string address;
    std::string destination;
    std::string token;
};
BOOST_DESCRIBE_STRUCT(Match, (), (address, destination, token))

struct Pushed {
    std::string type;
    JsonValue payload;
    std::optional<std::string> player;
    // Whether the client has to confirm that it has handled the message.
    bool isConfirmed = false;
};
BOOST_DESCRIBE_STRUCT(Pushed, (), (type, payload, player, isConfirmed))

constexpr std::string_view Records = "messaging";
constexpr std::string_view LastPlayer = "last-player";

RealtimeMessage MessageTo(const std::string& player, const std::string& type, const JsonValue& payload) {
    RealtimeMessage message{player, "/messaging/" + player, Json::Write(payload)};
    // Clients can't use a message without a type. A developer who wants to see that leaves it empty.
    if (!type.empty()) {
        message.Headers["message-type"] = type;
    }
    return message;
}

Answer FindServer(const Call& call) {
    const auto token = call.Http.Headers.Get("sessionToken").value_or("");
    if (call.AllPlayers().Owner(token, TokenUse::Session) != call.Player) {
        throw Refusal(401, "unauthorized");
    }
    call.Records.Write(Records, LastPlayer, call.Player);
    auto test = MessageTo(call.Player, "test_messaging_client", boost::json::object());
    auto destination = test.Destination;
    call.Realtime.SendEvery(Seconds(60), std::move(test));
    return Match{"http://" + call.Http.Headers.Get("Host").value() + "/realtime", std::move(destination), token};
}

Answer Push(const Call& call) {
    const auto pushed = call.Body<Pushed>();
    const auto player = pushed.player ? pushed.player : call.Records.Read<std::string>(Records, LastPlayer);
    if (!player) {
        throw Refusal(404, "no_player", "Nobody has connected yet.");
    }
    auto message = MessageTo(*player, pushed.type, pushed.payload);
    if (pushed.isConfirmed) {
        message.Headers["explicit-confirmation"] = "true";
    }
    call.Realtime.Send(std::move(message));
    return {};
}

const Service service({
    {"POST", "/messaging-corbel/public/match", Access::Player, &FindServer},
    {"POST", "/development/messages", Access::Anybody, &Push},
});

}  // namespace

}  // namespace Backend
