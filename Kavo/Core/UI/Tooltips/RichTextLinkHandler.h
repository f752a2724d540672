#pragma once

#include "Base/Event.h"
#include "Engine/UI/PointerEvents.h"

#include "Kavo/Core/Vibration/VibrationRequest.h"

namespace Kavo::Core {

// Tells which link of the label beside it was clicked, with a pulse.
class RichTextLinkHandler : public Component, public IPointerClick {
public:
    bool AllTextAsLink = false;  // a click anywhere on the text counts, without an id
    bool HapticsEnabled = true;
    VibrationType HapticFeedbackType = VibrationType::Soft;
    float VibrationIntensity = 1;

    Event<std::string> LinkClicked;
    void SetText(std::string text);

    void OnPointerClick(const PointerEvent& event) override;

private:
    BOOST_DESCRIBE_CLASS(RichTextLinkHandler, (Component),
                         (AllTextAsLink, HapticsEnabled, HapticFeedbackType, VibrationIntensity), (), ())
};

}  // namespace Kavo::Core
