#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Core {

// A few words over everything that answer a tap of which nothing else is seen. They go by themselves and take no taps.
class ShortMessage : public Component {
public:
    // By a key of the texts in "Common". Takes the place of the message before.
    static void Show(const char* text);

private:
    Handle<CanvasGroup> _canvasGroup;
    Handle<LocalizedLabel> _text;
    float _seconds = 2;

    BOOST_DESCRIBE_CLASS(ShortMessage, (Component), (), (), (_canvasGroup, _text, _seconds))
};

}  // namespace Kavo::Core
