#pragma once

#include <functional>
#include <mutex>
#include <vector>

#include "Base/Cancellation.h"
#include "Base/Subscription.h"
#include "Base/Task.h"

namespace Base {

namespace Detail {

// The handlers of an event. A raise goes over the list as it was when it began.
class HandlerList {
public:
    using Handlers = std::vector<Ref<Subscription::Target>>;

    void Add(Ref<Subscription::Target> handler);
    void Remove(const Subscription::Target* handler);
    Ref<const Handlers> Snapshot() const;

private:
    mutable std::mutex _mutex;
    Ref<Handlers> _handlers;
};

template <class... Args>
class Handler : public Subscription::Target {
public:
    explicit Handler(Weak<HandlerList> list) : _list(std::move(list)) {}
    virtual void Call(const Args&... args) = 0;
    void End() override {
        if (auto list = _list.lock()) {
            list->Remove(this);
        }
    }

private:
    Weak<HandlerList> _list;
};

template <class TObject, class TFunction, class... Args>
class ObjectHandler : public Handler<Args...> {
public:
    ObjectHandler(Weak<HandlerList> list, const Ref<TObject>& object, TFunction function)
        : Handler<Args...>(std::move(list)), _object(object), _function(std::move(function)) {}
    void Call(const Args&... args) override {
        if (auto object = _object.lock()) {
            std::invoke(_function, object.get(), args...);
        }
    }

private:
    Weak<TObject> _object;
    TFunction _function;
};

template <class TFunction, class... Args>
class FunctionHandler : public Handler<Args...> {
public:
    FunctionHandler(Weak<HandlerList> list, TFunction function)
        : Handler<Args...>(std::move(list)), _function(std::move(function)) {}
    void Call(const Args&... args) override { _function(args...); }

private:
    TFunction _function;
};

}  // namespace Detail

// Calls its handlers inside Raise, in the order of subscribing, over the list as it was when the raise began. A handler
// is an object, held weakly, and its method. The first error leaves the raise, and later handlers are not called.
// Subscribing is safe from any thread.
template <class... Args>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    // `function` is a method of the object, or anything that takes the object (a pointer) first.
    template <class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*, const Args&...>
    [[nodiscard]] Subscription Subscribe(TObject* object, TFunction function) {
        return Add(std::make_shared<Detail::ObjectHandler<TObject, TFunction, Args...>>(_list, Self(object),
                                                                                        std::move(function)));
    }
    // For main and tests: lives as long as its subscription.
    template <class TFunction>
        requires std::invocable<TFunction&, const Args&...>
    [[nodiscard]] Subscription Subscribe(TFunction function) {
        return Add(std::make_shared<Detail::FunctionHandler<TFunction, Args...>>(_list, std::move(function)));
    }

    void Raise(const Args&... args) const {
        if (auto handlers = _list->Snapshot()) {
            for (const auto& handler : *handlers) {
                static_cast<Detail::Handler<Args...>&>(*handler).Call(args...);
            }
        }
    }

    // Calls all handlers, even if some fail: `onError` is called inside the catch of each failure.
    template <class TOnError>
    void RaiseToAll(TOnError onError, const Args&... args) const {
        if (auto handlers = _list->Snapshot()) {
            for (const auto& handler : *handlers) {
                try {
                    static_cast<Detail::Handler<Args...>&>(*handler).Call(args...);
                } catch (...) {
                    onError();
                }
            }
        }
    }

    // Calls all handlers, even if some fail: errors are reported, cancellations ignored. For events of the whole app.
    void RaiseReporting(const Args&... args) const {
        if (auto handlers = _list->Snapshot()) {
            for (const auto& handler : *handlers) {
                RunReporting([&] { static_cast<Detail::Handler<Args...>&>(*handler).Call(args...); });
            }
        }
    }

    bool HasHandlers() const {
        auto handlers = _list->Snapshot();
        return handlers && !handlers->empty();
    }

private:
    Subscription Add(Ref<Detail::Handler<Args...>> handler) {
        _list->Add(handler);
        return Subscription(Ref<Subscription::Target>(std::move(handler)));
    }

    Ref<Detail::HandlerList> _list = std::make_shared<Detail::HandlerList>();
};

namespace Detail {

template <class... Args>
struct NextValue {
    using Type = std::tuple<Args...>;
};
template <class T>
struct NextValue<T> {
    using Type = T;
};
template <>
struct NextValue<> {
    using Type = void;
};

}  // namespace Detail

namespace Detail {

template <class TValue, class... Args, class TSubscribe>
Task<TValue> WaitForNext(TSubscribe subscribe, std::function<bool(const Args&...)> condition, CancellationToken token) {
    if (token.IsCancelled()) {
        return FailedTask<TValue>(std::make_exception_ptr(OperationCanceled()));
    }
    if constexpr (sizeof...(Args) == 0) {
        try {
            if (condition && condition()) {
                return ReadyTask();
            }
        } catch (...) {
            return FailedTask<TValue>(std::current_exception());
        }
    }
    auto source = std::make_shared<CompletionSource<TValue>>();
    auto subscription = subscribe([source, condition = std::move(condition)](const Args&... args) {
        try {
            if (condition && !condition(args...)) {
                return;
            }
        } catch (...) {
            source->TryFail(std::current_exception());
            return;
        }
        if constexpr (sizeof...(Args) < 2) {
            source->TryComplete(args...);
        } else {
            source->TryComplete(TValue(args...));
        }
    });
    return [](Task<TValue> next, Subscription) -> Task<TValue> { co_return co_await std::move(next); }(
                                                   CancelledBy(source, std::move(token)), std::move(subscription));
}

}  // namespace Detail

// Waits for the first raise for which the condition holds. When this returns, it has already subscribed. An error of
// the condition fails the wait, not the raise. For an event without arguments, the condition is also checked at once.
template <class... Args>
Task<typename Detail::NextValue<Args...>::Type> WaitForNext(
    Event<Args...>& event, std::type_identity_t<std::function<bool(const Args&...)>> condition = nullptr,
    CancellationToken token = {}) {
    return Detail::WaitForNext<typename Detail::NextValue<Args...>::Type, Args...>(
        [&event](auto handler) { return event.Subscribe(std::move(handler)); }, std::move(condition), std::move(token));
}

}  // namespace Base
