/*
 * Keeps one handler list for each event type and calls the list of a published event's type; the
 * lock covers the map only, so handlers may use the bus themselves.
 */
#include "Base/EventBus.h"

namespace Base {

Subscription IEventBus::Add(const Ref<Detail::HandlerList>& list, Ref<Subscription::Target> handler) {
    list->Add(handler);
    return Subscription(std::move(handler));
}

void EventBus::Clear() {
    // Declared before the lock, so the lists die after its release. A handler whose destructor
    // used the bus would otherwise deadlock.
    decltype(_handlers) dropped;
    std::lock_guard lock(_mutex);
    dropped.swap(_handlers);
}

Ref<Detail::HandlerList> EventBus::HandlersOf(PublishedEvent::Type type) {
    std::lock_guard lock(_mutex);
    auto& list = _handlers[type];
    if (!list) {
        list = std::make_shared<Detail::HandlerList>();
    }
    return list;
}

void EventBus::Deliver(const PublishedEvent& event) {
    Ref<const Detail::HandlerList::Handlers> handlers;
    {
        std::lock_guard lock(_mutex);
        auto found = _handlers.find(event.TypeId());
        if (found != _handlers.end()) {
            handlers = found->second->Snapshot();
        }
    }
    if (handlers) {
        for (const auto& handler : *handlers) {
            event.CallHandler(*handler);
        }
    }
}

}  // namespace Base
