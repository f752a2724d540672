#pragma once

#include "Base/Collections.h"
#include "Base/Event.h"
#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Passes on what clips call by an id, to views that the clip knows nothing of:
//
//     "events": [{ "at": 0.2, "call": "OnAnimationEvent", "with": "OnFireSmoke" }]
//     _fireSmoke = _relay->On("OnFireSmoke").Subscribe(this, &CharacterView::OnFireSmoke);
class AnimationEventRelay : public Component {
public:
    // Ids are compared exactly; one that nobody asked for is ignored.
    Event<>& On(std::string id);
    void OnAnimationEvent(std::string id) { Dispatch(id); }

protected:
    void Dispatch(const std::string& id);

private:
    std::unordered_map<std::string, Ref<Event<>>> _events;

    BOOST_DESCRIBE_CLASS(AnimationEventRelay, (Component), (OnAnimationEvent), (), ())
};

}  // namespace Kavo::Core
