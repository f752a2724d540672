/*
 * Show puts a fresh copy of the template in place of the message before and leaves the rest to a
 * tween: with the default _seconds of 2, it fades, waits and is destroyed after 0.25 + 2 + 0.15 =
 * 2.4 s.
 */
#include "Kavo/Core/UI/ShortMessage.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/Scene/Scene.h"

namespace Kavo::Core {

COMPONENT(ShortMessage);

void ShortMessage::Show(const char* text) {
    Destroy(Scene::Current().Find("ShortMessage"));
    const auto message = Instantiate(Assets::Load<Template<ShortMessage>>("Defaults/ShortMessage"), nullptr);
    message->_text->Bind("Common", text);
    message->_canvasGroup->Alpha = 0;
    Sequence()
        .Append(Tween::Fade(message->_canvasGroup, 1, 0.25))
        .Interval(message->_seconds)
        .Append(Tween::Fade(message->_canvasGroup, 0, 0.15))
        .Unscaled()
        .LinkTo(message)
        .OnComplete(message.Get(), [](ShortMessage* self) { Destroy(&self->Owner()); });
}

}  // namespace Kavo::Core
