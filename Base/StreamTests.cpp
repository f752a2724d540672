/*
 * Tests TcpStream and TlsStream over real loopback connections. For plain TCP the fixture listens
 * on a port and keeps the accepted socket as `_peer`, so the test decides when bytes arrive, stall
 * or end; the TLS test talks to a TlsEcho server instead. The test thread waits for tasks in Join.
 * Afterwards the fixture closes its sockets, stops the runner and checks that no coroutine is
 * left.
 */
#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Base/TaskRunner.h"
#include "Base/TcpStream.h"
#include "Base/Testing/TlsEcho.h"
#include "Base/TlsStream.h"

namespace Base {

using testing::Contains;
using testing::HasSubstr;

// The other end is a plain blocking socket in the test's hands.
class StreamTests : public testing::Test {
protected:
    StreamTests() : _listener(::socket(AF_INET, SOCK_STREAM, 0)) {
        // The port stays 0, so bind picks a free one, which getsockname then reads back.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof(address);
        ::bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(_listener, 8);
        ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
    }
    // A descriptor of -1, from a test that never connected or gave up the listener, only makes
    // close fail, which is ignored.
    ~StreamTests() override {
        ::close(_peer);
        ::close(_listener);
        _runner->Stop();
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    // Spins on the test thread and hands back the result or the error as an Outcome; a task that
    // never ends hangs the test.
    template <class T>
    static Outcome<T> Join(const Task<T>& task) {
        while (!task.IsFinished()) {
            std::this_thread::yield();
        }
        return Outcome<T>(task.State());
    }
    template <class T>
    static std::string ErrorOf(const Task<T>& task) {
        return Describe(Join(task).Error());
    }

    Ref<TcpStream> Connect() {
        // Succeeds before accept is called, since the kernel completes connections to a listening
        // socket by itself.
        auto stream = Join(TcpStream::Connect("127.0.0.1", _port)).Value();
        _peer = ::accept(_listener, nullptr, nullptr);
        return stream;
    }

    int _listener;
    int _peer = -1;
    std::uint16_t _port = 0;
    Ref<TaskRunner> _runner = Make<TaskRunner>();
};

TEST_F(StreamTests, BytesGoBothWaysUntilTheOtherSideEnds) {
    auto stream = Connect();
    auto reading = stream->ReadSome();
    EXPECT_FALSE(reading.IsFinished());
    ASSERT_EQ(::write(_peer, "hello", 5), 5);
    EXPECT_EQ(Join(reading).Value(), "hello");

    // Far more than the kernel takes at once.
    std::string large(32 << 20, 'x');
    // Joined only after the loop below, since the write can't finish until the peer drains the
    // socket.
    auto writing = stream->Write(large);
    std::size_t received = 0;
    std::vector<char> buffer(1 << 20);
    while (received < large.size()) {
        received += ::read(_peer, buffer.data(), buffer.size());
    }
    Join(writing).Rethrow();

    // A coroutine that reads on a TaskRunner continues on that runner.
    auto home = [](Ref<TcpStream> stream, Ref<TaskRunner> runner) -> Task<bool> {
        co_await stream->ReadSome();
        co_return runner->IsCurrent();
    };
    auto isHome = _runner->Run([&] { return home(stream, _runner); });
    ASSERT_EQ(::write(_peer, "x", 1), 1);
    EXPECT_TRUE(Join(isHome).Value());

    ::shutdown(_peer, SHUT_RDWR);
    // An orderly end is an empty text, not an error.
    EXPECT_EQ(Join(stream->ReadSome()).Value(), "");
}

TEST_F(StreamTests, ClosingAndCancellingEndWhatWaits) {
    auto stream = Connect();
    CancellationSource cancelling;
    auto reading = stream->ReadSome(cancelling.Token());
    cancelling.Cancel();
    // Checked without Join: the read must be over when Cancel returns.
    EXPECT_EQ(reading.Status(), TaskStatus::Cancelled);
    ASSERT_EQ(::write(_peer, "kept", 4), 4);
    // The cancelled read took no bytes, so they go to the next one.
    EXPECT_EQ(Join(stream->ReadSome()).Value(), "kept");

    reading = stream->ReadSome();
    std::thread closing([&] { stream->Close(); });
    stream->Close();
    closing.join();
    EXPECT_THAT(ErrorOf(reading), HasSubstr("closed"));
    EXPECT_THAT(ErrorOf(stream->Write("x")), HasSubstr("closed"));

    // Half of the message may have been sent, so nothing can follow it.
    stream = Connect();
    CancellationSource giving;
    // Nobody reads these 32 MiB, so the write is still under way when it is cancelled.
    auto writing = stream->Write(std::string(32 << 20, 'x'), giving.Token());
    giving.Cancel();
    EXPECT_TRUE(Join(writing).IsCancelled());
    EXPECT_THAT(ErrorOf(stream->Write("x")), HasSubstr("closed"));
}

TEST_F(StreamTests, FailedConnectionsSayWhatReportsLookFor) {
    EXPECT_THAT(Join(Resolve("localhost")).Value(), Contains("127.0.0.1"));
    // Names under .invalid are reserved and never resolve.
    EXPECT_THAT(ErrorOf(Resolve("no-such-name.invalid")), HasSubstr("Host"));
    ::close(std::exchange(_listener, -1));
    // Nothing listens on the port now. The member became -1 so that the destructor doesn't close a
    // number that may be in use again.
    EXPECT_THAT(ErrorOf(TcpStream::Connect("127.0.0.1", _port)), HasSubstr("Failed to connect"));

    // Nobody answers at this address, so only cancelling ends the attempt.
    CancellationSource cancelling;
    auto pending = TcpStream::Connect("192.0.2.1", 9, cancelling.Token());
    cancelling.Cancel();
    // A machine without a route may fail at once, so a failure passes as well as a cancellation.
    EXPECT_THAT(Join(pending).IsCompleted(), false);
}

TEST_F(StreamTests, TlsTrustsOnlyTheRightServer) {
    TlsEcho server("DNS:localhost,IP:127.0.0.1");
    auto secure = [&](const std::string& name, const std::string& trusted) {
        auto stream = Join(TcpStream::Connect("127.0.0.1", server.Port())).Value();
        return TlsStream::Secure(stream, name, {}, trusted);
    };
    // The certificate is trusted here, but doesn't carry this name.
    EXPECT_THAT(ErrorOf(secure("other.example", server.CertificateFile())), HasSubstr("SSL"));
    EXPECT_THAT(ErrorOf(secure("localhost", "")), HasSubstr("SSL"));
    Join(secure("127.0.0.1", server.CertificateFile())).Rethrow();

    auto stream = Join(secure("localhost", server.CertificateFile())).Value();
    std::string sent(1 << 20, 'x');
    // Read while it is sent: joining first could stall both sides once the buffers between them
    // are full.
    auto writing = stream->Write(sent);
    std::string received;
    while (received.size() < sent.size()) {
        received += Join(stream->ReadSome()).Value();
    }
    Join(writing).Rethrow();
    EXPECT_EQ(received, sent);
    Join(stream->Write("end")).Rethrow();
    EXPECT_EQ(Join(stream->ReadSome()).Value(), "end");
    EXPECT_EQ(Join(stream->ReadSome()).Value(), "");

    // The connection is cut without a goodbye.
    stream = nullptr;
    auto tcp = Join(TcpStream::Connect("127.0.0.1", server.Port())).Value();
    stream = Join(TlsStream::Secure(tcp, "localhost", {}, server.CertificateFile())).Value();
    auto reading = stream->ReadSome();
    stream->Close();
    // It must fail, as an empty text would pass for an orderly end.
    EXPECT_TRUE(Join(reading).IsFailed());
}

}  // namespace Base
