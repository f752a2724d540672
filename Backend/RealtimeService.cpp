#include "Backend/Realtime.h"
#include "Backend/Service.h"

// Lets players connect for messages and games. Whoever sends something to a destination below "/echo" gets it back,
// once he has subscribed to it.
namespace Backend {

namespace {

struct AuthorizeBody {
    std::string accessToken;
};
BOOST_DESCRIBE_STRUCT(AuthorizeBody, (), (accessToken))

struct TransportParameters {
    std::optional<int> getPollingTimeoutMs;
};
BOOST_DESCRIBE_STRUCT(TransportParameters, (), (getPollingTimeoutMs))

struct Transport {
    std::string type;
    TransportParameters parameters;
};
BOOST_DESCRIBE_STRUCT(Transport, (), (type, parameters))

struct Session {
    std::string socketSession;
    std::string tenantId;
    std::vector<Transport> transports;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Session, (), (socketSession, tenantId, transports))

// The session that the call names, or a new one for the owner of the token.
Answer Authorize(const Call& call) {
    auto session = call.Http.QueryValue("socket_session");
    if (!session) {
        const auto player = call.AllPlayers().Owner(call.Body<AuthorizeBody>().accessToken, TokenUse::Session);
        if (!player) {
            throw Refusal(401, "unauthorized");
        }
        session = call.Realtime.OpenSession(*player);
    } else if (!call.Realtime.HasSession(*session)) {
        throw Refusal(401, "unknown_session");
    }
    const auto timeout = std::chrono::duration_cast<std::chrono::milliseconds>(call.Realtime.PollingTimeout());
    return Session{*session, "", {{"websocket", {}}, {"long-polling", {Narrow<int>(timeout.count())}}}};
}

Task<HttpAnswer> Connect(OpenCall call) {
    return call.Realtime.Serve(std::move(call.Http));
}

void SendBack(Realtime& realtime, const RealtimeMessage& message) {
    realtime.Send(message);
}

const Service service({
    {"POST", "/realtime/auth", Access::Anybody, &Authorize},
    {"GET", "/realtime", Access::Anybody, &Connect},
    {"POST", "/realtime", Access::Anybody, &Connect},
    {"POST", "/game-servers/*/auth", Access::Anybody, &Authorize},
    {"GET", "/game-servers/*", Access::Anybody, &Connect},
    {"POST", "/game-servers/*", Access::Anybody, &Connect},
});
const RealtimeDestination echo("/echo", &SendBack);

}  // namespace

}  // namespace Backend
