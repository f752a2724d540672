#pragma once

#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::Saga {

// Shown over a finished island that the player visits.
class ShowCompletedScenePopupView : public BaseView {
public:
    Handle<Button> CloseButton() const { return _closeButton; }

private:
    Handle<Button> _closeButton;

    BOOST_DESCRIBE_CLASS(ShowCompletedScenePopupView, (BaseView), (), (), (_closeButton))
};

}  // namespace Kavo::Features::Saga
