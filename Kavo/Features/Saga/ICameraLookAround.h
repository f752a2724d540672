#pragma once

#include "Base/Event.h"

namespace Kavo::Features::Saga {

// The player holds and drags the island to look around on it.
class ICameraLookAround {
public:
    virtual ~ICameraLookAround() = default;
    virtual Event<>& OnLookAroundBegan() = 0;
    virtual Event<>& OnLookAroundEnded() = 0;
};

// The island is a picture for now, seen from one side only.
class StillCamera final : public Object, public ICameraLookAround {
public:
    Event<>& OnLookAroundBegan() override { return _began; }
    Event<>& OnLookAroundEnded() override { return _ended; }

private:
    Event<> _began;
    Event<> _ended;
};

}  // namespace Kavo::Features::Saga
