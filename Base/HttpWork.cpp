/*
 * Counts an exchange as open work while somebody waits for it and no hold is on it. SetPort()
 * enters the exchange in a map shared by the process, where Hold() finds it by the client's port.
 */
#include "Base/HttpWork.h"

#include "Base/TaskRunner.h"

namespace Base {

namespace {

std::mutex byPortMutex;

// Never destroyed, so that an exchange which ends during shutdown still finds the map.
std::map<std::uint16_t, Weak<HttpWork>>& ByPort() {
    static auto& works = *new std::map<std::uint16_t, Weak<HttpWork>>();
    return works;
}

}  // namespace

HttpWork::~HttpWork() {
    std::lock_guard lock(byPortMutex);
    auto found = ByPort().find(_port);
    // If a later exchange uses the same connection, the entry is that exchange's by now, and stays.
    if (found != ByPort().end() && found->second.expired()) {
        ByPort().erase(found);
    }
}

Subscription HttpWork::Wait() {
    if (TaskRunner::IsRunner()) {
        return {};
    }
    Change(1, 0);
    return Subscription([self = shared_from_this()] { self->Change(-1, 0); });
}

void HttpWork::SetPort(std::uint16_t port) {
    std::lock_guard lock(byPortMutex);
    _port = port;
    ByPort()[port] = weak_from_this();
}

Subscription HttpWork::Hold(std::uint16_t port) {
    // Outlives the lock below: if this became the last reference, ~HttpWork() would lock
    // byPortMutex again.
    Ref<HttpWork> work;
    {
        std::lock_guard lock(byPortMutex);
        auto found = ByPort().find(port);
        work = found != ByPort().end() ? found->second.lock() : nullptr;
    }
    if (!work) {
        return {};
    }
    work->Change(0, 1);
    return Subscription([work] { work->Change(0, -1); });
}

void HttpWork::Change(int waiting, int holding) {
    std::lock_guard lock(_mutex);
    _waiting += waiting;
    _holding += holding;
    // One waiter and one hold: not open. When the hold ends, the waiter alone opens it again.
    if (_waiting == 0 || _holding > 0) {
        _open.reset();
    } else if (!_open) {
        _open.emplace();
    }
}

}  // namespace Base
