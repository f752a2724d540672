/*
 * Turns a click on the label into a LinkClicked event, after an optional pulse; a click that meets
 * no link does neither.
 */
#include "Kavo/Core/UI/Tooltips/RichTextLinkHandler.h"

#include "Engine/UI/Label.h"

#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {

COMPONENT(RichTextLinkHandler);

void RichTextLinkHandler::SetText(std::string text) {
    Get<Label>()->Text = std::move(text);
}

void RichTextLinkHandler::OnPointerClick(const PointerEvent& event) {
    // With AllTextAsLink the optional holds a string without an id, so the check below lets it
    // pass.
    auto link = AllTextAsLink ? std::string() : Get<Label>()->LinkAt(event.Position, event.Camera);
    if (!link) {
        return;
    }
    if (HapticsEnabled) {
        HapticController::PerformHaptic({HapticFeedbackType, VibrationIntensity});
    }
    LinkClicked.Raise(*link);
}

}  // namespace Kavo::Core
