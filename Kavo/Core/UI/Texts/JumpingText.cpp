/*
 * SetCount formats a number for SetText, which changes the label at once but calls Jump only if
 * MinDelayForActivation has passed since the last hop began. A change without a hop leaves
 * _lastPlayTime alone, so a steady stream of changes still hops from time to time.
 */
#include "Kavo/Core/UI/Texts/JumpingText.h"

namespace Kavo::Core {

COMPONENT(JumpingText);

void JumpingText::SetCount(int value) {
    auto text = Text::Format("{0}", value);
    SetText(ForceMonospace
                ? Text::Format("<mspace={0}{1}>{2}</mspace>", MonospaceCharWidth, UsePixelMonospace ? "px" : "em", text)
                : text);
}

void JumpingText::SetText(std::string text) {
    Get<Label>()->Text = std::move(text);
    double now = FrameClockOfProcess().Scaled();
    if (!_lastPlayTime || now - *_lastPlayTime >= MinDelayForActivation) {
        _lastPlayTime = now;
        Jump();
    }
}

void JumpingText::Jump() {
    // The kill also puts the label back in its place.
    _jump.Kill();
    Handle rect = &OwnTransform();
    // Read after the kill: in the middle of a hop, the raised position would become the new place
    // of rest.
    Vector2 rest = rect->AnchoredPosition();
    _jump = Tween::Value(0.0, 1.0, Duration,
                         [rect, rest, height = Height](float rise) {
                             rect->SetAnchoredPosition(rest + Vector2{0, height * rise});
                         })
                .Eased(CurveUp)
                .LinkTo(this)
                .OnKill([rect, rest] {
                    if (rect) {
                        rect->SetAnchoredPosition(rest);
                    }
                });
}

}  // namespace Kavo::Core
