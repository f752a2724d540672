#pragma once

#include <mutex>
#include <unordered_map>

#include "Base/Event.h"

namespace Base {

// An event on its way through a bus, for buses that pass on what another one publishes.
class PublishedEvent {
public:
    template <class TEvent>
    explicit PublishedEvent(const TEvent& event)
        : _type(TypeOf<TEvent>()), _event(&event), _call([](Subscription::Target& handler, const void* value) {
              static_cast<Detail::Handler<TEvent>&>(handler).Call(*static_cast<const TEvent*>(value));
          }) {}

    // The event if it was published as a TEvent, else null.
    template <class TEvent>
    const TEvent* As() const {
        return _type == TypeOf<TEvent>() ? static_cast<const TEvent*>(_event) : nullptr;
    }

    using Type = const void*;
    template <class TEvent>
    static Type TypeOf() {
        static const char mark = 0;
        return &mark;
    }
    Type TypeId() const { return _type; }
    void CallHandler(Subscription::Target& handler) const { _call(handler, _event); }

private:
    Type _type;
    const void* _event;
    void (*_call)(Subscription::Target& handler, const void* event);
};

// Events between parts that do not know each other. The static type at the call is the key, never a base. Handlers run
// inside Publish, in the order of subscribing; the first error leaves it.
class IEventBus {
public:
    virtual ~IEventBus() = default;

    template <class TEvent, class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*, const TEvent&>
    [[nodiscard]] Subscription Subscribe(TObject* object, TFunction function) {
        auto list = HandlersOf(PublishedEvent::TypeOf<TEvent>());
        return Add(list, std::make_shared<Detail::ObjectHandler<TObject, TFunction, TEvent>>(list, Self(object),
                                                                                             std::move(function)));
    }
    // For main and tests: lives as long as its subscription.
    template <class TEvent, class TFunction>
        requires std::invocable<TFunction&, const TEvent&>
    [[nodiscard]] Subscription Subscribe(TFunction function) {
        auto list = HandlersOf(PublishedEvent::TypeOf<TEvent>());
        return Add(list, std::make_shared<Detail::FunctionHandler<TFunction, TEvent>>(list, std::move(function)));
    }

    template <class TEvent>
    void Publish(const TEvent& event) {
        Deliver(PublishedEvent(event));
    }

    // Removes every handler of every type.
    virtual void Clear() = 0;

    virtual Ref<Detail::HandlerList> HandlersOf(PublishedEvent::Type type) = 0;
    virtual void Deliver(const PublishedEvent& event) = 0;

private:
    static Subscription Add(const Ref<Detail::HandlerList>& list, Ref<Subscription::Target> handler);
};

class EventBus : public Object, public virtual IEventBus {
public:
    void Clear() override;
    Ref<Detail::HandlerList> HandlersOf(PublishedEvent::Type type) override;
    void Deliver(const PublishedEvent& event) override;

private:
    std::mutex _mutex;
    std::unordered_map<PublishedEvent::Type, Ref<Detail::HandlerList>> _handlers;
};

// Waits for the first event of the type for which the condition holds. When this returns, it has already subscribed. An
// error of the condition fails the wait, not the publisher.
template <class TEvent>
Task<TEvent> WaitForNext(IEventBus& bus, std::type_identity_t<std::function<bool(const TEvent&)>> condition = nullptr,
                         CancellationToken token = {}) {
    return Detail::WaitForNext<TEvent, TEvent>(
        [&bus](auto handler) { return bus.Subscribe<TEvent>(std::move(handler)); }, std::move(condition),
        std::move(token));
}

}  // namespace Base
