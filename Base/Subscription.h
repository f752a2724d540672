#pragma once

#include <memory>

#include "Base/Object.h"

namespace Base {

// Something that goes on until it is ended: an event's handler, a held lock, a registration. Its action runs once, at
// Reset() or with the holder, and may outlive what gave it.
class Subscription {
public:
    // What a subscription ends. Events and tokens derive their handler records from it, so subscribing allocates once.
    class Target {
    public:
        virtual ~Target() = default;
        virtual void End() = 0;
    };

    Subscription() = default;
    template <class TAction>
        requires std::invocable<TAction&>
    explicit Subscription(TAction action) : _target(std::make_shared<Action<TAction>>(std::move(action))) {}
    explicit Subscription(Ref<Target> target) : _target(std::move(target)) {}
    Subscription(Subscription&&) noexcept = default;
    Subscription& operator=(Subscription&& other) {
        auto old = std::exchange(_target, std::move(other._target));
        if (old) {
            old->End();
        }
        return *this;
    }
    ~Subscription() { Reset(); }

    void Reset() {
        if (auto old = std::exchange(_target, nullptr)) {
            old->End();
        }
    }
    explicit operator bool() const { return _target != nullptr; }

private:
    template <class TAction>
    class Action : public Target {
    public:
        explicit Action(TAction action) : _action(std::move(action)) {}
        void End() override { _action(); }

    private:
        TAction _action;
    };

    Ref<Target> _target;
};

}  // namespace Base
