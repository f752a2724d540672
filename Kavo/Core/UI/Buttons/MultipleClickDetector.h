#pragma once

#include "Base/Event.h"
#include "Engine/UI/PointerEvents.h"

namespace Kavo::Core {

// Notices several clicks in a row on what is drawn on its object, within a time that counts from the first one.
class MultipleClickDetector : public Component, public IPointerClick {
public:
    float WindowSeconds = 0.6f;  // unscaled
    int RequiredClicks = 3;      // two at least

    Event<> Triggered;

    void OnPointerClick(const PointerEvent& event) override;

private:
    int _count = 0;
    double _firstClickTime = 0;

    BOOST_DESCRIBE_CLASS(MultipleClickDetector, (Component), (WindowSeconds, RequiredClicks), (), ())
};

}  // namespace Kavo::Core
