#pragma once

namespace Kavo::Core {

// Plays animations for callers that don't know the view that has them. A request is a plain struct, and goes to all
// handlers of exactly its type. Without a handler it is over at once.
//
//     _showing = _mediator->AddHandler(this, &TransitionController::OnShowAsync);
//     co_await _mediator->AnimateAsync(TransitionShow{Screen::Lobby}, token);
//
// The handler is a Task<> OnShowAsync(TransitionShow, CancellationToken).
class IAnimationMediator {
public:
    virtual ~IAnimationMediator() = default;

    // Adds a handler until the subscription ends. The object is held weakly.
    template <class TObject, class TClass, class T>
    [[nodiscard]] Subscription AddHandler(TObject* object, Task<> (TClass::*handler)(T, CancellationToken)) {
        return Add(
            TypeIdOf<T>, [weak = Weak<TObject>(Self(object)), handler](const void* animation, CancellationToken token) {
                auto held = weak.lock();
                return held ? (held.get()->*handler)(*static_cast<const T*>(animation), std::move(token)) : ReadyTask();
            });
    }
    // Starts every handler before it waits for any; ends with the last of them, or with the first failure.
    template <class T>
    Task<> AnimateAsync(T animation, CancellationToken token = {}) {
        return Animate(TypeIdOf<T>, &animation, token);
    }
    virtual void Clear() = 0;

protected:
    using Handler = std::function<Task<>(const void* animation, CancellationToken token)>;
    virtual Subscription Add(TypeId type, Handler handler) = 0;
    virtual Task<> Animate(TypeId type, const void* animation, const CancellationToken& token) = 0;
};

class AnimationMediator : public Object, public virtual IAnimationMediator {
public:
    void Clear() override { _handlers.clear(); }

protected:
    Subscription Add(TypeId type, Handler handler) override;
    Task<> Animate(TypeId type, const void* animation, const CancellationToken& token) override;

private:
    struct Entry {
        TypeId Type;
        Handler Handle;
    };

    std::vector<Ref<Entry>> _handlers;
};

}  // namespace Kavo::Core
