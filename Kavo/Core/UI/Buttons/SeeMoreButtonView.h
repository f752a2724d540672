#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"

namespace Kavo::Core {

// The button below an excerpt that opens the whole.
class SeeMoreButtonView : public Component {
public:
    Event<>& Clicked() { return _button->Clicked; }
    void SetLabel(const Localization::Entry& text) { _label->Bind(text); }

private:
    Handle<Button> _button;
    Handle<LocalizedLabel> _label;

    BOOST_DESCRIBE_CLASS(SeeMoreButtonView, (Component), (), (), (_button, _label))
};

}  // namespace Kavo::Core
