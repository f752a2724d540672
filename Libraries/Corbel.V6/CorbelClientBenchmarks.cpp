/*
 * Measures two costs of a client over a real loopback socket: how long a message takes to reach
 * its reader, and how often the process wakes while the client idles. Peer plays the server on the
 * benchmark's own thread, with blocking calls, while the client runs on a TaskRunner. Both
 * benchmarks start the client there, let Welcome do the handshake and only then join the start,
 * since each side waits for the other. At the end they dispose the client first, which makes the
 * pending read finish, and then join the reading.
 */
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Base/Crypto.h"
#include "Base/SystemClock.h"
#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/CorbelClientFactory.h"
#include "Libraries/Corbel.V6/Testing/SilentObserver.h"
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"

namespace Corbel::V6 {

// The smallest server that a client accepts. It only sends frames of less than 64 KB.
class Peer {
public:
    // Binds to port 0, so the system picks a free one, which getsockname then reads back into the
    // address. Connections can queue from listen on, before Welcome accepts.
    Peer() : _listener(::socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof(address);
        ::bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(_listener, 1);
        ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        Port = ntohs(address.sin_port);
    }
    ~Peer() {
        ::close(_connection);
        ::close(_listener);
    }

    // Blocks until a client has connected and subscribed, so the client's start must already be
    // under way on another thread.
    void Welcome() {
        _connection = ::accept(_listener, nullptr, nullptr);
        std::string request;
        // Reads byte by byte, so nothing after the blank line is consumed.
        while (request.find("\r\n\r\n") == request.npos) {
            request += Read(1);
        }
        auto key = request.substr(request.find("Key: ") + 5, 24);
        Write("HTTP/1.1 101\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Accept: " +
              Crypto::Base64(Crypto::Sha1(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")) + "\r\n\r\n");
        ReadFrame();
        Send({.Command = StompCommand::Connected, .Headers = {{"heart-beat", Heartbeat}}});
        auto subscribe = ReadFrame();
        Subscription = subscribe.Header("id");
        Send({.Command = StompCommand::Receipt, .Headers = {{"receipt-id", subscribe.Header("receipt")}}});
    }
    // 0x82 marks a whole binary message, and 0x7E says that two bytes of length follow, high byte
    // first: 10000 bytes give 0x27 and 0x10.
    void Send(const StompFrame& frame) {
        auto text = frame.Write();
        Write("\x82\x7E" + std::string{static_cast<char>(text.size() >> 8), static_cast<char>(text.size())} + text);
    }

    std::uint16_t Port = 0;
    std::string Heartbeat = "0,0";
    std::string Subscription;

private:
    std::string Read(std::size_t size) const {
        std::string bytes(size, '\0');
        ::recv(_connection, bytes.data(), size, MSG_WAITALL);
        return bytes;
    }
    StompFrame ReadFrame() const {
        // 0x7F drops the top bit, which marks a masked frame. A value below 126 is the length
        // itself, and 126 means that it is in the next two bytes, so 0x01 0x2C gives 300.
        std::size_t size = Read(2)[1] & 0x7F;
        if (size == 126) {
            auto length = Read(2);
            size = static_cast<std::uint8_t>(length[0]) << 8 | static_cast<std::uint8_t>(length[1]);
        }
        auto mask = Read(4);
        auto text = Read(size);
        for (std::size_t i = 0; i < size; i++) {
            text[i] ^= mask[i & 3];
        }
        return StompFrame::Read(text);
    }
    void Write(const std::string& bytes) const {
        benchmark::DoNotOptimize(::send(_connection, bytes.data(), bytes.size(), 0));
    }

    int _listener;
    int _connection = -1;
};

static Task<> ReadAll(Ref<ICorbelClient> client, std::atomic<std::int64_t>* count) {
    while ((co_await Settled(client->ReadAsync({}))).IsCompleted()) {
        ++*count;
    }
}

static Ref<ICorbelClient> MakeClient(const Peer& server, CorbelClientSettings settings) {
    CorbelClientServices services{
        .LoggerFactory = std::make_shared<CorbelLoggerFactory>(),
        .Delays = Make<Delays>(),
        .Clock = Make<SystemClock>(),
        .AuthService = std::make_shared<NoAuthorization>(),
        .WebSocketFactory = std::make_shared<EngineWebSocketFactory>(std::make_shared<NullWebSocketProxyProvider>()),
        .Observer = std::make_shared<SilentObserver>()};
    return Make<CorbelClientFactory>(std::move(services), std::move(settings))
        ->Create(ConnectionSettings("http://127.0.0.1:" + std::to_string(server.Port)));
}

template <class T>
static void Join(const Task<T>& task) {
    // Spins instead of sleeping, and returns for a failed task too. It must not run on the
    // runner's thread, which has to finish the task.
    while (!task.IsFinished()) {
    }
}

// Measures the time from the server's write until the reader has the message. The argument is the message's length in
// bytes.
static void MessageToItsReader(benchmark::State& state) {
    Peer server;
    auto runner = Make<TaskRunner>();
    auto client = MakeClient(server, {.AckMode = ClientAckMode::None});
    auto starting = runner->Run([&] { return client->Start({}); });
    server.Welcome();
    Join(starting);
    std::atomic<std::int64_t> received = 0;
    auto reading = runner->Run([&] { return ReadAll(client, &received); });
    std::int64_t sent = 0;
    StompFrame message{.Command = StompCommand::Message,
                       .Headers = {{"subscription", server.Subscription}, {"message-id", ""}, {"destination", "/a"}},
                       .Body = std::string(state.range(0), 'x')};
    for (auto _ : state) {
        // Each message needs an id of its own, because the client drops repeated ones.
        message.Headers["message-id"] = std::to_string(++sent);
        server.Send(message);
        // Only one message is under way at a time, so queueing doesn't add to the result.
        while (received != sent) {
        }
    }
    Join(runner->Run([&] { return client->DisposeAsync(); }));
    Join(reading);
}
BENCHMARK(MessageToItsReader)->UseRealTime()->Arg(100)->Arg(10000);

// How often threads of this process have gone to sleep, that is, how often they were woken.
static std::int64_t Wakes() {
    std::int64_t wakes = 0;
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        std::ifstream status(thread.path() / "status");
        // Reads word by word, so the label for involuntary switches, which merely ends alike,
        // doesn't match.
        for (std::string name; status >> name;) {
            if (name == "voluntary_ctxt_switches:") {
                std::int64_t count = 0;
                status >> count;
                wakes += count;
            }
        }
    }
    return wakes;
}

// The client sends a heart-beat every 1.5 seconds, for which a timer, a worker and the runner wake. Nothing else
// should.
static void WakesOfAnIdleClient(benchmark::State& state) {
    Peer server;
    // The server sends no heart-beats and wants one at least every 2000 ms.
    server.Heartbeat = "0,2000";
    auto runner = Make<TaskRunner>();
    auto client = MakeClient(server, {.SendHeartbeatInterval = Seconds(2)});
    auto starting = runner->Run([&] { return client->Start({}); });
    server.Welcome();
    Join(starting);
    auto reading = runner->Run([&] { return client->ReadAsync({}); });
    constexpr int seconds = 12;
    for (auto _ : state) {
        auto before = Wakes();
        std::this_thread::sleep_for(std::chrono::seconds(seconds));
        // 12 seconds hold 8 heart-beats. This thread's own sleep is counted too and adds about
        // 0.125 to the result.
        state.counters["wakes per heart-beat"] = static_cast<double>(Wakes() - before) / (seconds / 1.5);
    }
    Join(runner->Run([&] { return client->DisposeAsync(); }));
    Join(reading);
}
BENCHMARK(WakesOfAnIdleClient)->UseRealTime()->Iterations(1);

}  // namespace Corbel::V6
