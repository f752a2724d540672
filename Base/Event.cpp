#include "Base/Event.h"

namespace Base::Detail {

// Whether a raise is going over the handlers. Then the list must not change, and a copy replaces it.
static bool AreInUse(const Ref<HandlerList::Handlers>& handlers) {
    if (handlers.use_count() > 1) {
        return true;
    }
    // use_count() alone doesn't guarantee that a raise on another thread has finished reading before the list changes.
    // Releasing a copy does.
    auto copy = handlers;
    return false;
}

void HandlerList::Add(Ref<Subscription::Target> handler) {
    std::lock_guard lock(_mutex);
    if (!_handlers || AreInUse(_handlers)) {
        _handlers = _handlers ? std::make_shared<Handlers>(*_handlers) : std::make_shared<Handlers>();
    }
    _handlers->push_back(std::move(handler));
}

void HandlerList::Remove(const Subscription::Target* handler) {
    Ref<Subscription::Target> removed;  // destroyed after the lock is released
    std::lock_guard lock(_mutex);
    if (!_handlers) {
        return;
    }
    if (AreInUse(_handlers)) {
        _handlers = std::make_shared<Handlers>(*_handlers);
    }
    auto found = std::find_if(_handlers->begin(), _handlers->end(),
                              [&](const auto& candidate) { return candidate.get() == handler; });
    if (found != _handlers->end()) {
        removed = std::move(*found);
        _handlers->erase(found);
    }
}

Ref<const HandlerList::Handlers> HandlerList::Snapshot() const {
    std::lock_guard lock(_mutex);
    return _handlers;
}

}  // namespace Base::Detail
