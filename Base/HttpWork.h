#pragma once

#include <mutex>

#include "Base/Threads.h"

namespace Base {

// Counts an exchange with a server as open work while somebody waits for it, unless a server in this same process holds
// its answer back.
class HttpWork : public std::enable_shared_from_this<HttpWork> {
public:
    ~HttpWork();

    // Marks the exchange as waited for until the subscription ends. On a TaskRunner this does nothing, because a poll
    // may stay open there for ever.
    Subscription Wait();
    // The local port that the exchange goes through, known before its request is sent.
    void SetPort(std::uint16_t port);

    // Takes the exchange that comes from this port out of the open work until the subscription ends; nothing when the
    // client is another process.
    static Subscription Hold(std::uint16_t port);

private:
    void Change(int waiting, int holding);

    std::mutex _mutex;
    int _waiting = 0;
    int _holding = 0;
    std::optional<OpenWork> _open;
    std::uint16_t _port = 0;
};

}  // namespace Base
