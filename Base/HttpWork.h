#pragma once

#include <mutex>

#include "Base/Threads.h"

namespace Base {

// Whether somebody waits for an exchange with a server: then it is open work, unless a server in this same process
// holds its answer back.
class HttpWork : public std::enable_shared_from_this<HttpWork> {
public:
    ~HttpWork();

    // Until the subscription ends. On a TaskRunner this is nothing: there a poll may stay open for ever.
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
