/*
 * Keeps the handlers in the order they were added and starts those whose type equals the
 * request's.
 */
#include "Kavo/Core/Presentation/AnimationMediator.h"

namespace Kavo::Core {

Subscription AnimationMediator::Add(TypeId type, Handler handler) {
    auto entry = std::make_shared<Entry>(type, std::move(handler));
    _handlers.push_back(entry);
    // The weak reference lets a subscription outlive the mediator. The shared entry identifies one
    // registration, even after Clear().
    return Subscription([weak = Weak<AnimationMediator>(Self(this)), entry] {
        if (auto self = weak.lock()) {
            std::erase(self->_handlers, entry);
        }
    });
}

Task<> AnimationMediator::Animate(TypeId type, const void* animation, const CancellationToken& token) {
    std::vector<Task<>> running;
    // Loops over a copy, because a handler may add or remove handlers while it starts.
    for (const auto& entry : std::vector(_handlers)) {
        if (entry->Type == type) {
            running.push_back(entry->Handle(animation, token));
        }
    }
    return WhenAllOrFailure(std::move(running));
}

}  // namespace Kavo::Core
