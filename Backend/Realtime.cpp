#include "Backend/Realtime.h"

#include "Base/AsyncQueue.h"
#include "Base/Guid.h"
#include "Base/SystemClock.h"
#include "Base/TaskRunner.h"

namespace Backend {

namespace {

struct Destination {
    std::string_view Prefix;
    RealtimeDestination::Handler Handle;
};

std::vector<Destination>& Destinations() {
    static std::vector<Destination> destinations;
    return destinations;
}

// With polling, each frame is sent as its type, its length and its content. Type and length take 4 bytes each.
constexpr std::size_t PollHeaderSize = 8;

std::string Number(std::uint32_t number) {
    std::string bytes;
    for (int shift = 24; shift >= 0; shift -= 8) {
        bytes += static_cast<char>(number >> shift);
    }
    return bytes;
}

std::string PollFrame(bool isClose, const std::string& content) {
    return Number(isClose ? 0 : 1) + Number(Narrow<std::uint32_t>(content.size())) + content;
}

}  // namespace

RealtimeDestination::RealtimeDestination(std::string_view prefix, Handler handler) {
    Destinations().push_back({prefix, handler});
}

// The frames that wait to be sent over one connection. A client's polls together are one connection.
class Realtime::Connection {
public:
    struct Item {
        std::string Bytes;
        // Ends the connection by Cut or Close, after all earlier frames.
        std::optional<RealtimeFault> End;
    };

    explicit Connection(bool isPolled) : IsPolled(isPolled) {}
    void End() {
        Ending.Cancel();
        Frames.Close();
    }

    const bool IsPolled;
    AsyncQueue<Item> Frames;
    CancellationSource Ending;
    bool IsSilent = false;
    std::chrono::steady_clock::time_point LastPolled = std::chrono::steady_clock::now();
    double BeatFactor = 0.75;  // how much of the agreed interval passes between heart-beats; negative: there are none
};

class Realtime::Session {
public:
    struct Message {
        std::string Id;
        RealtimeMessage Content;
    };
    // The latest poll and its answer, kept because a client that has lost the answer repeats the poll.
    struct Poll {
        int Number = 0;
        Task<std::string> Answer;
        CancellationSource Waiting;
    };

    explicit Session(std::string player) : Player(std::move(player)) {}

    // Makes `next` the session's connection. This is called when the CONNECT frame of `next` arrives, so a connection
    // that the client has given up can't replace a newer one, however late its request is served.
    void Connect(const Ref<Connection>& next) {
        const auto old = std::exchange(Current, next);
        const auto oldPolled = std::exchange(Polled, next->IsPolled ? next : std::make_shared<Connection>(true));
        old->End();
        oldPolled->End();
    }
    // How many messages may wait for the client's acknowledgement. A client remembers 50, and doesn't acknowledge a
    // repeated one again, so each new subscription makes room for one more.
    static constexpr std::size_t FirstLimit = 50;
    static constexpr std::size_t Limit = 100;

    void Subscribe(const Stomp& frame) {
        Destination = frame.Header("destination");
        Subscription = frame.Header("id");
        AckMode = frame.Header("ack");
        Sent = 0;
        Room = std::min(Limit, Room + 1);
    }
    void Acknowledge(const std::string& id) {
        const auto found = std::ranges::find(Messages, id, &Message::Id);
        if (found == Messages.end()) {
            return;
        }
        const auto first = AckMode == "client" ? Messages.begin() : found;
        Sent -= std::min<std::size_t>(Sent, found + 1 - first);
        Messages.erase(first, found + 1);
        Room = FirstLimit;
    }

    const std::string Player;
    std::string Path;
    Ref<Connection> Current = std::make_shared<Connection>(true);
    // The connection that polls read from: the current one, or if that is a WebSocket, one that is still to connect.
    Ref<Connection> Polled = Current;
    std::string Destination;
    std::string Subscription;
    std::string AckMode;
    std::deque<Message> Messages;  // those that the client hasn't acknowledged
    std::size_t Sent = 0;          // how many of them were sent on this connection
    std::size_t Room = FirstLimit;
    Poll LastPoll;
    bool IsCut = false;  // whether the next answer to a poll is to break off
};

// What the server shares with its calls. Sessions and connections are used on the runner alone.
class Realtime::State : public Object {
public:
    Ref<Session> Find(const std::string& id) const {
        const std::lock_guard lock(_mutex);
        const auto found = _sessions.find(id);
        return found != _sessions.end() ? found->second : nullptr;
    }
    std::string Open(const std::string& player) {
        const std::lock_guard lock(_mutex);
        const auto id = Guid::New().Text();
        _sessions.emplace(id, std::make_shared<Session>(player));
        return id;
    }
    void Fail(RealtimeFault fault) {
        const std::lock_guard lock(_mutex);
        _faults.push_back(fault);
    }

    void End() {
        _ending.Cancel();
        Runner->Stop();
    }

    void Send(const RealtimeMessage& message, bool isKept = true) {
        for (const auto& session : Sessions()) {
            if (session->Player == message.Player && session->Destination == message.Destination &&
                (isKept || !session->Current->Ending.IsCancelled())) {
                session->Messages.push_back({Guid::New().Text(), message});
                SendMessages(*session);
            }
        }
    }

    void EndPolls() {
        for (const auto& session : Sessions()) {
            for (const auto& connection : {session->Current, session->Polled}) {
                if (connection->IsPolled) {
                    connection->End();
                }
            }
        }
    }

    void SendEvery(TimeSpan interval, const RealtimeMessage& message) {
        _repeating[message.Destination] = _delays->Every(interval, this, [message](State* self) {
            Forget(self->Runner->Run([self = Self(self), message] { self->Send(message, false); }));
        });
    }

    Task<HttpAnswer> ServeWebSocket(Realtime* realtime, Ref<Session> session, Ref<HttpCall> call) {
        const auto socket = co_await call->AcceptWebSocket({.Protocol = "v12.stomp", .IsCompressed = true});
        const auto connection = std::make_shared<Connection>(false);
        auto writing = WriteFrames(socket, connection);
        // Gives way after each message, so that other players get their turn in between.
        while (const auto message = co_await socket->Read(_ending.Token())) {
            Receive(realtime, session, connection, message->Content);
            co_await TaskRunner::GiveWay();
        }
        connection->End();
        co_await writing;
        co_return HttpAnswer();
    }

    Task<HttpAnswer> ServePoll(Realtime*, Ref<Session> session, Ref<HttpCall> call) {
        const auto hold = call->Hold();
        session->Polled->LastPolled = std::chrono::steady_clock::now();
        auto& poll = session->LastPoll;
        const auto number = std::atoi(call->QueryValue("rid").value_or("").c_str());
        if (poll.Answer && number < poll.Number) {
            // The client has sent a newer poll since, so frames in the answer to this one would be lost.
            co_return HttpAnswer();
        }
        if (!poll.Answer || poll.Number != number) {
            poll.Waiting.Cancel();
            poll = {.Number = number, .Waiting = CancellationSource(_ending.Token())};
            poll.Waiting.CancelAfter(PollingTimeout.load() * 3 / 4, *_delays);
            poll.Answer = CollectFrames(session, poll.Waiting.Token());
        }
        auto body = co_await poll.Answer;
        // Only one answer breaks off.
        co_return HttpAnswer{.Body = std::move(body), .IsCut = std::exchange(session->IsCut, false)};
    }

    Task<HttpAnswer> ServePost(Realtime* realtime, Ref<Session> session, Ref<HttpCall> call) {
        const auto content = call->Body.substr(std::min(PollHeaderSize, call->Body.size()));
        const auto isNew = content.starts_with("CONNECT\n");
        if (isNew || session->Polled == session->Current) {
            Receive(realtime, session, isNew ? std::make_shared<Connection>(true) : session->Polled, content);
        }
        co_return HttpAnswer();
    }

    const Ref<TaskRunner> Runner = Make<TaskRunner>();
    std::atomic<TimeSpan> PollingTimeout = Seconds(20);

private:
    std::vector<Ref<Session>> Sessions() const {
        const std::lock_guard lock(_mutex);
        std::vector<Ref<Session>> sessions;
        for (const auto& [id, session] : _sessions) {
            sessions.push_back(session);
        }
        return sessions;
    }

    void Receive(Realtime* realtime, const Ref<Session>& session, const Ref<Connection>& connection,
                 const std::string& bytes) {
        const auto frame = Stomp::Read(bytes);
        if (frame && frame->Command == "CONNECT") {
            session->Connect(connection);
        }
        if (!frame || connection != session->Current) {
            connection->End();
            return;
        }
        const auto& command = frame->Command;
        if (command == "CONNECT") {
            // Swaps the client's two wishes, as each side sends heart-beats at the rate that the other one asked for.
            const auto wish = frame->Header("heart-beat");
            const auto comma = std::min(wish.find(','), wish.size());
            const auto theirs = wish.substr(std::min(comma + 1, wish.size()));
            Put(*connection, {"CONNECTED", {{"version", "1.2"}, {"heart-beat", theirs + "," + wish.substr(0, comma)}}});
            Forget(Beat(connection, std::atoi(theirs.c_str())));
        } else if (command == "SUBSCRIBE") {
            session->Subscribe(*frame);
            ReplaceOlder(*session);
            SendMessages(*session);
        } else if (command == "ACK") {
            session->Acknowledge(frame->Header("id"));
            SendMessages(*session);
        } else if (command == "SEND") {
            RealtimeMessage message{session->Player, frame->Header("destination"), frame->Body, frame->Headers,
                                    session->Path};
            for (const auto& [prefix, handle] : Destinations()) {
                if (message.Destination.starts_with(prefix)) {
                    handle(*realtime, message);
                }
            }
        }
        if (const auto receipt = frame->Header("receipt"); !receipt.empty()) {
            Put(*connection, {"RECEIPT", {{"receipt-id", receipt}}});
        }
        if (command == "DISCONNECT" && !connection->IsPolled) {
            connection->Frames.Push({"", RealtimeFault::Close});
        }
    }

    // Each start of a game opens a new session and few are closed, so this removes the player's older ones without a
    // connection. Their waiting messages go to the new session.
    void ReplaceOlder(Session& current) {
        const std::lock_guard lock(_mutex);
        std::erase_if(_sessions, [&](const auto& entry) {
            auto& session = *entry.second;
            const auto isOlder = &session != &current && session.Player == current.Player &&
                                 session.Destination == current.Destination && session.Current->Ending.IsCancelled();
            if (isOlder) {
                current.Messages.insert(current.Messages.begin(), session.Messages.begin(), session.Messages.end());
            }
            return isOlder;
        });
    }

    void SendMessages(Session& session) {
        for (; session.Sent < std::min(session.Room, session.Messages.size()); session.Sent++) {
            const auto& [id, message] = session.Messages[session.Sent];
            Stomp frame{"MESSAGE",
                        {{"subscription", session.Subscription},
                         {"message-id", id},
                         {"destination", message.Destination},
                         {"ack", id}},
                        message.Payload};
            frame.Headers.insert(message.Headers.begin(), message.Headers.end());
            Put(*session.Current, frame);
        }
    }

    void Put(Connection& connection, const Stomp& frame) {
        Connection::Item item{.Bytes = frame.Write()};
        if (const auto fault = TakeFault(frame.Command == "RECEIPT")) {
            switch (*fault) {
                case RealtimeFault::Cut:
                case RealtimeFault::Close:
                    item.End = fault;
                    break;
                case RealtimeFault::Silence:
                    connection.IsSilent = true;
                    break;
                case RealtimeFault::LateBeats:
                    connection.BeatFactor = 2;
                    break;
                case RealtimeFault::NoBeats:
                    connection.BeatFactor = -1;
                    break;
                case RealtimeFault::NoReceipt:
                    return;
                case RealtimeFault::Error:
                    item.Bytes = Stomp{"ERROR", {}, "The server was told to fail."}.Write();
                    break;
            }
        }
        if (!connection.IsSilent) {
            connection.Frames.Push(std::move(item));
        }
    }

    std::optional<RealtimeFault> TakeFault(bool isReceipt) {
        const std::lock_guard lock(_mutex);
        const auto found = std::ranges::find_if(
            _faults, [&](RealtimeFault fault) { return isReceipt || fault != RealtimeFault::NoReceipt; });
        if (found == _faults.end()) {
            return std::nullopt;
        }
        const auto fault = *found;
        _faults.erase(found);
        return fault;
    }

    Task<> Beat(Ref<Connection> connection, int interval) {
        CancellationSource beating(_ending.Token(), connection->Ending.Token());
        while (interval > 0 &&
               co_await Quietly(_delays->Delay(Seconds(interval / 1000.0 * connection->BeatFactor), beating.Token()))) {
            if (connection->IsPolled &&
                std::chrono::steady_clock::now() - connection->LastPolled > 3 * PollingTimeout.load()) {
                // The client has stopped polling, and nobody would ever read these frames.
                connection->End();
                break;
            }
            Put(*connection, {});
        }
    }

    Task<> WriteFrames(Ref<ServerWebSocket> socket, Ref<Connection> connection) {
        while (auto item = co_await Quietly(connection->Frames.Pop(_ending.Token()))) {
            if (item->End == RealtimeFault::Cut) {
                // Announces a frame of two bytes and sends only the first.
                socket->Cut("\x82\x02M");
            }
            if (item->End || !(co_await Settled(socket->Write({item->Bytes, true}))).IsCompleted()) {
                break;
            }
        }
        (void)co_await Settled(socket->Close());
    }

    // Waits for frames and returns all that are there; none if the poll's time is over.
    Task<std::string> CollectFrames(Ref<Session> session, CancellationToken token) {
        std::string body;
        while (body.empty()) {
            const auto connection = session->Polled;
            auto item = co_await Quietly(connection->Frames.Pop(token));
            if (!item && connection == session->Polled) {
                // A client that polls an ended connection is told that it has ended.
                const auto isOpen = connection == session->Current && !connection->Ending.IsCancelled();
                co_return isOpen ? "" : PollFrame(true, "");
            }
            for (; item; item = connection->Frames.TryPop()) {
                body += PollFrame(item->End == RealtimeFault::Close, item->Bytes);
                session->IsCut |= item->End == RealtimeFault::Cut;
            }
        }
        co_return body;
    }

    mutable std::mutex _mutex;  // guards _sessions and _faults
    std::map<std::string, Ref<Session>> _sessions;
    std::vector<RealtimeFault> _faults;
    const Ref<Delays> _delays = Make<Delays>();
    std::map<std::string, Subscription> _repeating;
    CancellationSource _ending;
};

Realtime::Realtime() : _state(Make<State>()) {}

Realtime::~Realtime() {
    Realtime::Dispose();
}

void Realtime::Dispose() {
    _state->End();
}

void Realtime::Send(RealtimeMessage message) {
    Forget(_state->Runner->Run([state = _state, message = std::move(message)] { state->Send(message); }));
}

void Realtime::SendEvery(TimeSpan interval, RealtimeMessage message) {
    Forget(_state->Runner->Run(
        [state = _state, interval, message = std::move(message)] { state->SendEvery(interval, message); }));
}

void Realtime::EndPolls() {
    Forget(_state->Runner->Run([state = _state] { state->EndPolls(); }));
}

void Realtime::Fail(RealtimeFault fault) {
    _state->Fail(fault);
}

void Realtime::SetPollingTimeout(TimeSpan timeout) {
    _state->PollingTimeout = timeout;
}

TimeSpan Realtime::PollingTimeout() const {
    return _state->PollingTimeout;
}

std::string Realtime::OpenSession(const std::string& player) {
    return _state->Open(player);
}

bool Realtime::HasSession(const std::string& id) const {
    return _state->Find(id) != nullptr;
}

Task<HttpAnswer> Realtime::Serve(Ref<HttpCall> call) {
    const auto session = _state->Find(call->QueryValue("socket_session").value_or(""));
    if (!session) {
        co_return HttpAnswer{.Status = 403};
    }
    const auto serve = call->Method == "POST"                                 ? &State::ServePost
                       : call->QueryValue("transport_type") == "long-polling" ? &State::ServePoll
                                                                              : &State::ServeWebSocket;
    co_return co_await _state->Runner->Run([this, serve, session, call] {
        session->Path = call->Path;
        return (_state.get()->*serve)(this, session, call);
    });
}

}  // namespace Backend
