#include "Base/Event.h"

namespace Base::Detail {

void HandlerList::Add(Ref<Subscription::Target> handler) {
    std::lock_guard lock(_mutex);
    // A raise may be going over the list: it keeps its own.
    if (!_handlers || _handlers.use_count() > 1) {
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
    if (_handlers.use_count() > 1) {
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
