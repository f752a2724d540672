#include "Base/TcpStream.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <thread>

#include "Base/TaskRunner.h"

namespace Base {

namespace {

using Addresses = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

std::string Reason(int code) {
    return std::generic_category().message(code);
}

// Blocks unless the host is a numeric address.
Addresses LookUp(const std::string& host, const std::string& port, int flags) {
    addrinfo hints{.ai_flags = flags, .ai_family = AF_UNSPEC, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    auto code = getaddrinfo(host.c_str(), port.c_str(), &hints, &found);
    if (code != 0) {
        throw IoError("Host '" + host +
                      "' has no address: " + (code == EAI_SYSTEM ? Reason(errno) : gai_strerror(code)));
    }
    return Addresses(found, freeaddrinfo);
}

std::vector<std::string> NumericAddresses(const std::string& host) {
    std::vector<std::string> addresses;
    auto found = LookUp(host, "", AI_ADDRCONFIG);
    for (auto* next = found.get(); next; next = next->ai_next) {
        char text[NI_MAXHOST];
        if (getnameinfo(next->ai_addr, next->ai_addrlen, text, sizeof(text), nullptr, 0, NI_NUMERICHOST) == 0) {
            addresses.emplace_back(text);
        }
    }
    return addresses;
}

// A caller that waits for a socket. One on a TaskRunner continues there; all others continue on a worker, so that they
// don't block the thread of the sockets.
class Waiting {
public:
    Task<> Begin(CancellationToken token) {
        if (_source && !_source->IsFinished()) {
            throw InvalidOperationError("A connection serves one reader beside one writer.");
        }
        _source = std::make_shared<CompletionSource<>>();
        _isOnRunner = TaskRunner::IsRunner();
        return CancelledBy(_source, std::move(token));
    }
    // The caller may continue inside this function. So call it without a lock, and on a copy.
    void End() {
        if (_source && _isOnRunner) {
            _source->TryComplete();
        } else if (_source) {
            Workers::Post([source = _source] { source->TryComplete(); });
        }
    }

private:
    Ref<CompletionSource<>> _source;
    bool _isOnRunner = false;
};

}  // namespace

// Tells all sockets of the process when they can read or write. It knows them by number, because one may be gone when
// its turn comes.
class TcpStream::Loop {
public:
    static Loop& Instance() {
        static auto& loop = *new Loop();
        return loop;
    }

    void Add(int descriptor, const Ref<Socket>& socket);
    void Remove(std::uint64_t number) {
        std::lock_guard lock(_mutex);
        _sockets.erase(number);
    }

private:
    Loop() : _poll(epoll_create1(EPOLL_CLOEXEC)) {
        std::thread([this] { Run(); }).detach();
    }
    void Run();

    const int _poll;
    std::mutex _mutex;
    std::unordered_map<std::uint64_t, Weak<Socket>> _sockets;
    std::uint64_t _added = 0;
};

// Reads and writes at once what is possible, and otherwise waits for news from the loop. A call that has to wait says
// so before it releases the mutex, so it misses no news.
class TcpStream::Socket {
public:
    explicit Socket(int descriptor) : _descriptor(descriptor) {}
    ~Socket() { Close(); }

    // Returns nothing if the caller has to wait for `news`.
    std::optional<std::string> TryRead(Task<>& news, CancellationToken token) {
        char buffer[64 << 10];
        std::lock_guard lock(_mutex);
        auto size = Try([&] { return ::recv(_descriptor, buffer, sizeof(buffer), 0); });
        if (size < 0) {
            news = _reading.Begin(std::move(token));
            return std::nullopt;
        }
        return std::string(buffer, size);
    }

    // Returns the number of bytes that were sent. If it is 0, the caller has to wait for `news`.
    std::size_t TryWrite(std::string_view bytes, Task<>& news, CancellationToken token) {
        std::lock_guard lock(_mutex);
        auto size = Try([&] { return ::send(_descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL); });
        if (size < 0) {
            news = _writing.Begin(std::move(token));
            return 0;
        }
        return size;
    }

    // Ends with the first news, whether connecting has succeeded or not; CheckConnected() tells.
    static Task<> Connect(const Ref<Socket>& socket, const addrinfo& target, CancellationToken token) {
        std::unique_lock lock(socket->_mutex);
        auto news = socket->_writing.Begin(std::move(token));
        if (::connect(socket->_descriptor, target.ai_addr, target.ai_addrlen) != 0 && errno != EINPROGRESS) {
            throw IoError(Reason(errno));
        }
        lock.unlock();
        Loop::Instance().Add(socket->_descriptor, socket);
        return news;
    }

    void CheckConnected() {
        std::lock_guard lock(_mutex);
        int code = 0;
        socklen_t size = sizeof(code);
        if (::getsockopt(_descriptor, SOL_SOCKET, SO_ERROR, &code, &size) != 0) {
            code = errno;
        }
        if (code != 0) {
            throw IoError(Reason(code));
        }
    }

    void OnNews(std::uint32_t events) {
        Waiting reading;
        Waiting writing;
        {
            std::lock_guard lock(_mutex);
            if (events & ~EPOLLOUT) {
                std::swap(reading, _reading);
            }
            if (events & ~EPOLLIN) {
                std::swap(writing, _writing);
            }
        }
        reading.End();
        writing.End();
    }

    void Close() {
        {
            std::lock_guard lock(_mutex);
            if (_descriptor < 0) {
                return;
            }
            Loop::Instance().Remove(Number);
            ::close(std::exchange(_descriptor, -1));
        }
        OnNews(EPOLLHUP);
    }

    std::uint64_t Number = 0;  // the number by which the loop knows this socket

private:
    // Returns a negative number if the call would block.
    template <class TCall>
    ssize_t Try(TCall call) {
        if (_descriptor < 0) {
            throw IoError("The connection is closed.");
        }
        while (true) {
            auto size = call();
            if (size >= 0) {
                return size;
            }
            if (errno == EAGAIN || errno == EWOULDBLOCK) {
                return -1;
            }
            if (errno != EINTR) {
                throw IoError("The connection broke: " + Reason(errno));
            }
        }
    }

    std::mutex _mutex;
    int _descriptor;
    Waiting _reading;
    Waiting _writing;
};

void TcpStream::Loop::Add(int descriptor, const Ref<Socket>& socket) {
    std::lock_guard lock(_mutex);
    socket->Number = ++_added;
    _sockets.emplace(socket->Number, socket);
    epoll_event event{.events = EPOLLIN | EPOLLOUT | EPOLLRDHUP | EPOLLET, .data = {.u64 = socket->Number}};
    if (epoll_ctl(_poll, EPOLL_CTL_ADD, descriptor, &event) != 0) {
        throw IoError(Reason(errno));
    }
}

void TcpStream::Loop::Run() {
    epoll_event events[64];
    while (true) {
        auto count = epoll_wait(_poll, events, 64, -1);
        for (int i = 0; i < count; i++) {
            Ref<Socket> socket;
            {
                std::uint64_t number = events[i].data.u64;  // a packed record, of which no reference may be taken
                std::lock_guard lock(_mutex);
                auto found = _sockets.find(number);
                socket = found != _sockets.end() ? found->second.lock() : nullptr;
            }
            if (socket) {
                socket->OnNews(events[i].events);
            }
        }
    }
}

Task<std::vector<std::string>> Resolve(std::string host, CancellationToken token) {
    token.ThrowIfCancelled();
    auto source = std::make_shared<CompletionSource<std::vector<std::string>>>();
    auto addresses = CancelledBy(source, std::move(token));
    // On a thread of its own, as a name server that doesn't answer blocks for many seconds.
    std::thread([host, source = std::move(source)]() mutable {
        Task<std::vector<std::string>> found;
        try {
            found = ReadyTask(NumericAddresses(host));
        } catch (...) {
            found = FailedTask<std::vector<std::string>>(std::current_exception());
        }
        Workers::Post([found = std::move(found), source = std::move(source)] {
            Outcome<std::vector<std::string>> outcome(found.State());
            if (outcome.IsCompleted()) {
                source->TryComplete(outcome.Value());
            } else {
                source->TryFail(outcome.Error());
            }
        });
    }).detach();
    co_return co_await addresses;
}

Task<Ref<TcpStream>> TcpStream::Connect(std::string address, std::uint16_t port, CancellationToken token) {
    token.ThrowIfCancelled();
    std::string reason;
    try {
        auto target = LookUp(address, std::to_string(port), AI_NUMERICHOST);
        auto descriptor = ::socket(target->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        if (descriptor < 0) {
            throw IoError(Reason(errno));
        }
        auto socket = std::make_shared<Socket>(descriptor);
        int enabled = 1;
        ::setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &enabled, sizeof(enabled));
        co_await Socket::Connect(socket, *target, std::move(token));
        socket->CheckConnected();
        co_return Make<TcpStream>(std::move(socket));
    } catch (const IoError& error) {
        reason = error.Message();
    }
    // Puts everything into one error, because reports only show the innermost.
    throw IoError("Failed to connect to " + address + ", port " + std::to_string(port) + ": " + reason);
}

TcpStream::TcpStream(Ref<Socket> socket) : _socket(std::move(socket)) {}

TcpStream::~TcpStream() {
    TcpStream::Close();
}

Task<std::string> TcpStream::ReadSome(CancellationToken token) {
    token.ThrowIfCancelled();
    while (true) {
        Task<> news;
        if (auto piece = _socket->TryRead(news, token)) {
            co_return std::move(*piece);
        }
        co_await std::move(news);
    }
}

Task<> TcpStream::Write(std::string bytes, CancellationToken token) {
    token.ThrowIfCancelled();
    std::size_t sent = 0;
    while (sent < bytes.size()) {
        Task<> news;
        sent += _socket->TryWrite(std::string_view(bytes).substr(sent), news, token);
        if (news && !co_await Quietly(std::move(news))) {
            if (sent > 0) {
                Close();
            }
            throw OperationCanceled();
        }
    }
}

void TcpStream::Close() {
    _socket->Close();
}

}  // namespace Base
