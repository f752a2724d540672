#pragma once

#include "Backend/Stomp.h"
#include "Base/HttpServer.h"

namespace Backend {

class Realtime;

// A fault that developers can order: it hits the next frame to a client, or the connection from then on.
enum class RealtimeFault : std::uint8_t {
    Cut,        // the connection ends in the middle of the frame
    Silence,    // it stays open, but nothing comes any more
    LateBeats,  // heart-beats take twice as long as agreed
    NoBeats,
    NoReceipt,  // the next RECEIPT isn't sent
    Error,      // an ERROR is sent instead of the frame
    Close,      // the server closes the connection properly
};
BOOST_DESCRIBE_ENUM(RealtimeFault, Cut, Silence, LateBeats, NoBeats, NoReceipt, Error, Close)

// A message to a player, or from one.
struct RealtimeMessage {
    std::string Player;
    std::string Destination;
    std::string Payload;
    OrderedMap<std::string, std::string> Headers;
    // The path of the player's connection. It is only set in messages from players.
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

    // Sends the message to each of the player's sessions that has subscribed to its destination. It waits for those
    // that aren't connected.
    void Send(RealtimeMessage message);
    // Sends the message again and again to connected sessions. A second call for the same destination replaces the
    // first.
    void SendEvery(TimeSpan interval, RealtimeMessage message);
    void Fail(RealtimeFault fault);
    // Answers all waiting polls and ends their connections, even if the clients are gone.
    void EndPolls();
    // How long clients wait for an answer before they repeat a poll.
    void SetPollingTimeout(TimeSpan timeout);
    TimeSpan PollingTimeout() const;

    // Returns the new session's id.
    std::string OpenSession(const std::string& player);
    bool HasSession(const std::string& id) const;
    // Serves whatever the client has sent: a WebSocket, a poll, or a polling client's own frames.
    Task<HttpAnswer> Serve(Ref<HttpCall> call);

private:
    class Connection;
    class Session;
    class State;
    const Ref<State> _state;
};

}  // namespace Backend
