#pragma once

#include "Backend/Stomp.h"
#include "Base/HttpServer.h"

namespace Backend {

class Realtime;

// What goes wrong with the next frame to a client, or from then on with its connection.
enum class RealtimeFault : std::uint8_t {
    Cut,        // it ends in the midst of the frame
    Silence,    // it stays open, but nothing comes any more
    LateBeats,  // after twice the time that was agreed
    NoBeats,
    NoReceipt,  // the next one is left out
    Error,      // an ERROR in its place
    Close,      // the server takes its leave
};
BOOST_DESCRIBE_ENUM(RealtimeFault, Cut, Silence, LateBeats, NoBeats, NoReceipt, Error, Close)

// A message to a player or from him.
struct RealtimeMessage {
    std::string Player;
    std::string Destination;
    std::string Payload;
    OrderedMap<std::string, std::string> Headers;
    // The path at which the player is connected; only of what he sends.
    std::string Path = "";
};

// What players send goes to the service that has named the beginning of its destination:
//
//     const RealtimeDestination destination("/games/", &OnGameMessage);
class RealtimeDestination {
public:
    using Handler = void (*)(Realtime& realtime, const RealtimeMessage& message);
    RealtimeDestination(std::string_view prefix, Handler handler);
};

// Connections over which services reach players at any time: STOMP over a WebSocket or long polling. Each belongs to a
// session, which outlives it. Messages wait until they are acknowledged, and are repeated on the session's next
// connection. All of it goes by real time, in stepped runs too.
class Realtime : public Object {
public:
    Realtime();
    ~Realtime() override;
    // Ends all connections.
    void Dispose() override;

    // To all of the player's sessions that have subscribed to the destination. If none is connected, it waits.
    void Send(RealtimeMessage message);
    // Over and over, to those who are connected; one for each destination.
    void SendEvery(TimeSpan interval, RealtimeMessage message);
    void Fail(RealtimeFault fault);
    // Answers the polls that wait, also of clients that are gone, and ends their connections.
    void EndPolls();
    // After what time without an answer clients repeat a poll.
    void SetPollingTimeout(TimeSpan timeout);
    TimeSpan PollingTimeout() const;

    // The id of a new one.
    std::string OpenSession(const std::string& player);
    bool HasSession(const std::string& id) const;
    // A WebSocket, a poll or what a polling client sends, as the call says.
    Task<HttpAnswer> Serve(Ref<HttpCall> call);

private:
    class Connection;
    class Session;
    class State;
    const Ref<State> _state;
};

}  // namespace Backend
