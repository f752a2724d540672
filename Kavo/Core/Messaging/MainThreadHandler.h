#pragma once

namespace Kavo::Core {

// Lets a client with a thread of its own call a handler on the main thread. The handler isn't called after its
// subscription has ended.
template <class TArgument>
class MainThreadHandler {
public:
    using Handler = std::function<Task<>(TArgument argument)>;

    explicit MainThreadHandler(Handler handler) : _handler(std::make_shared<Handler>(std::move(handler))) {}

    Handler ForClient() const {
        return [handler = Weak<Handler>(_handler)](TArgument argument) { return Call(handler, std::move(argument)); };
    }
    Subscription EndingWith(Subscription registration) const {
        return Subscription([handler = _handler, registration = std::move(registration)]() mutable {
            registration.Reset();
            handler = nullptr;
        });
    }

private:
    static Task<> Call(Weak<Handler> weak, TArgument argument) {
        co_await MainThread();
        if (const auto handler = weak.lock()) {
            co_await (*handler)(std::move(argument));
        }
    }

    const Ref<Handler> _handler;
};

}  // namespace Kavo::Core
