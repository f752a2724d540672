#include "Kavo/Core/UI/Animation/AnimationEventRelay.h"

namespace Kavo::Core {

COMPONENT(AnimationEventRelay);

Event<>& AnimationEventRelay::On(std::string id) {
    auto& event = _events[std::move(id)];
    if (!event) {
        event = std::make_shared<Event<>>();
    }
    return *event;
}

void AnimationEventRelay::Dispatch(const std::string& id) {
    auto found = _events.find(id);
    if (found != _events.end()) {
        // Copied, because a handler may ask for further events, which changes the map.
        auto event = found->second;
        event->Raise();
    }
}

}  // namespace Kavo::Core
