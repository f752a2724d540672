/*
 * Surrounds a client under test with doubles for its server connection, its matching service and
 * its device, and gathers what they see in one list of text lines. A test builds the client from
 * MakeParts() and MakeEventBroker(), steers the doubles with the failure counters and the two
 * gates, feeds in messages with Receive(), and checks the course of events with LogUntil(). The
 * doubles keep a plain reference to the fixture and write to it from the client's threads, so a
 * test must call End() before the fixture goes away.
 */
#pragma once

#include <gmock/gmock.h>

#include "Base/SystemClock.h"
#include "Base/Testing/Join.h"
#include "Libraries/Corbel.V6/Clients/ClientBase.h"
#include "Libraries/Corbel.V6/Events/CorbelEventBroker.h"
#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/ICorbelClient.h"
#include "Libraries/Corbel.V6/Testing/TestDevice.h"

namespace Corbel::V6 {

// The base for tests of whole clients, with everything but the network. A log records what the client does and what
// happens to it, line by line. The tests run in real time.
class ClientTest : public testing::Test {
protected:
    // Stands in for the connection to the server.
    struct Connection : Object, ICorbelClient {
        Connection(ClientTest& test, ConnectionSettings settings) : Test(test), Settings(std::move(settings)) {}
        std::string SessionId() const override { return "session"; }
        // Logs before any check, so attempts that fail show up as well. After that come the check
        // for reuse, the counted refusals and the wait at the gate, in this order.
        Task<> Start(CancellationToken token) override {
            Test.Log("start");
            if (IsUsedUp) {
                throw InvalidOperationError("You are trying to start already running stream");
            }
            // Set before the counted refusal, so even a refused connection needs a Stop() before
            // it can start again.
            IsUsedUp = true;
            // With a count of 2, the first two starts throw and the third goes on to the gate.
            if (Test._connectionFailures > 0) {
                Test._connectionFailures--;
                throw CorbelConnectionException("refused");
            }
            // A closed gate keeps the client connecting until the test opens it or makes it fail,
            // or the token is cancelled.
            co_await Test._server.Activation(std::move(token));
        }
        Task<> Stop(bool graceful) override {
            Test.Log(graceful ? "farewell" : "stop");
            IsUsedUp = false;
            // Ends the writes that still wait for a receipt.
            Stopping.Cancel();
            return ReadyTask();
        }
        Task<CorbelMessage> ReadAsync(CancellationToken token) override { return Incoming.Pop(std::move(token)); }
        Task<> WriteAsync(CorbelMessage message, CancellationToken token) override {
            Test.Log("write " + message.Payload);
            // Links both tokens, so either the caller or Stop() can end the wait below. It matters
            // only while _receipts is closed, as an open gate ignores the token.
            const CancellationSource writing(token, Stopping.Token());
            co_await Test._receipts.Activation(writing.Token());
        }
        Task<> DisposeAsync() override {
            Incoming.Close();
            return ReadyTask();
        }

        ClientTest& Test;
        const ConnectionSettings Settings;
        AsyncQueue<CorbelMessage> Incoming;
        CancellationSource Stopping;
        bool IsUsedUp = false;
    };
    struct Connections : ICorbelClientFactory {
        explicit Connections(ClientTest& test) : Test(test) {}
        Ref<ICorbelClient> Create(ConnectionSettings settings) override {
            // A client may create connections on its own threads while the test calls Receive().
            const std::lock_guard lock(Test._mutex);
            // Replaces the previous connection, so after a reconnect Receive() feeds the new one.
            return Test._connection = Make<Connection>(Test, std::move(settings));
        }
        ClientTest& Test;
    };
    // The service that says where to connect.
    struct Matching : Object, ICorbelHttpClient {
        explicit Matching(ClientTest& test) : Test(test) {}
        Task<CorbelHttpResponse<>> SendAsync(HttpRequest request, CheckBody check, CancellationToken) override {
            // Shows the body or, for a request without one, the session token from the headers,
            // which is empty if there is none.
            Test.Log("match " + request.Method + " " + request.Url + " " +
                     (request.Body ? request.Body->Content : request.Headers.Get("sessionToken").value_or("")));
            if (Test._matchFailures > 0) {
                Test._matchFailures--;
                throw CorbelStatusHttpException("POST", request.Url, 500);
            }
            // The answer reaches the caller only through its own check; the response returned
            // below is empty. If the check throws, the task fails with that exception.
            check(Test._match);
            co_return CorbelHttpResponse<>();
        }
        Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest, IsWhole, CancellationToken) override { return {}; }
        ClientTest& Test;
    };
    struct Host : IEventObserver, IClientStateObserver {
        explicit Host(ClientTest& test) : Test(test) {}
        void OnEvent(const TelemetryEvent& event) override {
            // Takes Error and the levels ordered before it. A heartbeat event of such a level is
            // logged with its reason and not as a tick.
            if (event.Level <= EventLevel::Error) {
                Test.Log(event.Name + " " + event.GetReason());
            } else if (event.Name == "Heartbeat") {
                Test.Log("tick");
            }
        }
        void OnStateChanged(ClientState, ClientState current) override { Test.Log(Enums::Name(current)); }
        ClientTest& Test;
    };

    // Disposes the client and releases it.
    template <class TClient>
    static void End(Ref<TClient>& client) {
        // The order matters: dispose, drop the reference, then let the workers finish what this
        // has set off. Only then does the count of coroutines mean anything, and one that is left
        // over has got stuck or leaked.
        Join(client->DisposeAsync());
        client = nullptr;
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    // Adds the client's own events to those of the connection, so the log gets both kinds through
    // one Host.
    Ref<IEventBroker> MakeEventBroker(std::vector<EventConfiguration> clientEvents) {
        auto events = ConnectionEvents();
        std::ranges::move(clientEvents, std::back_inserter(events));
        return Make<CorbelEventBroker>(EventSender{"test"}, std::move(events), FormatEventException,
                                       std::make_shared<Host>(*this));
    }
    ClientParts MakeParts(Ref<ClientObserver> observer) {
        // The clock and the runner are new for each call, while loggers, delays and device belong
        // to the fixture and are shared by all clients of a test.
        return {.Name = "Test",
                .LoggerFactory = _loggers,
                .Clock = Make<SystemClock>(),
                .Delays = _delays,
                .Runner = Make<TaskRunner>(),
                .Observer = std::move(observer),
                .Network = _device,
                .Application = _device};
    }

    void Log(std::string line) {
        const std::lock_guard lock(_mutex);
        _log.push_back(std::move(line));
    }
    // Waits for this line in the log, and returns all lines since the last call up to it.
    std::vector<std::string> LogUntil(const std::string& line) {
        // The limit turns a line that never comes into a failure instead of a test that hangs.
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (std::chrono::steady_clock::now() < deadline) {
            {
                const std::lock_guard lock(_mutex);
                const auto found = std::ranges::find(_log, line);
                if (found != _log.end()) {
                    // If the log is start, write a, stop, then waiting for "write a" returns the
                    // first two and leaves stop. Lines returned are gone, so a later call can't
                    // find them again.
                    std::vector<std::string> lines(_log.begin(), found + 1);
                    _log.erase(_log.begin(), found + 1);
                    return lines;
                }
            }
            // Without this pause, the threads that log would hardly ever get the lock.
            std::this_thread::sleep_for(std::chrono::microseconds(50));
        }
        ADD_FAILURE() << "There is no '" << line << "' in " << testing::PrintToString(_log);
        // ADD_FAILURE doesn't end the test, so the caller still needs a value.
        return {};
    }
    // If the headers don't name a message-id, the message gets one.
    void Receive(const std::string& payload, OrderedMap<std::string, std::string> headers) {
        // Needs a connection that has been created, which is certain once "start" is in the log.
        const std::lock_guard lock(_mutex);
        _connection->Incoming.Push(CorbelMessage(payload, std::move(headers)));
    }

    // Guards _log and _connection.
    std::mutex _mutex;
    std::vector<std::string> _log;
    Ref<Connection> _connection;     // the latest
    AsyncCondition _server{true};    // open while the server lets clients in
    AsyncCondition _receipts{true};  // open while the server confirms what is written
    std::atomic<int> _connectionFailures = 0;
    std::atomic<int> _matchFailures = 0;
    // What Matching passes to the check. It has no lock, so set it before the client starts.
    std::string _match;
    const Ref<ICorbelLoggerFactory> _loggers = std::make_shared<CorbelLoggerFactory>();
    const Ref<TestDevice> _device = std::make_shared<TestDevice>();
    const Ref<Delays> _delays = Make<Delays>();
};

}  // namespace Corbel::V6
