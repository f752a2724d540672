#include "Base/Event.h"

namespace Base::Detail {

// Whether a raise goes over the handlers: it keeps them as they are.
static bool AreInUse(const Ref<HandlerList::Handlers>& handlers) {
    if (handlers.use_count() > 1) {
        return true;
    }
    // The count does not order what a raise on another thread has read before what changes now; ending a copy does.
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
