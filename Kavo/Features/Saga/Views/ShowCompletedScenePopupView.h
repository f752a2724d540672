#pragma once

#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::Saga {

// Over an island that the player has come back to.
class ShowCompletedScenePopupView : public BaseView {
public:
    Handle<Button> CloseButton() const { return _closeButton; }

private:
    Handle<Button> _closeButton;

    BOOST_DESCRIBE_CLASS(ShowCompletedScenePopupView, (BaseView), (), (), (_closeButton))
};

}  // namespace Kavo::Features::Saga
