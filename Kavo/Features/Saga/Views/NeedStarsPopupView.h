/*
 * Offers the player two ways out of a popup, play or close, and leaves the consequences to whoever
 * subscribes.
 */
#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::Saga {

class INeedStarsPopupView {
public:
    virtual ~INeedStarsPopupView() = default;
    virtual Event<>& PlayButtonClickedEvent() = 0;
    virtual Event<>& CloseButtonClickedEvent() = 0;
};

// Each event is the button's own, so it can be subscribed to only once the handles are set.
class NeedStarsPopupView : public BaseView, public INeedStarsPopupView {
public:
    Event<>& PlayButtonClickedEvent() override { return _playButton->Clicked; }
    Event<>& CloseButtonClickedEvent() override { return _closeButton->Clicked; }

private:
    Handle<Button> _playButton;
    Handle<Button> _closeButton;

    BOOST_DESCRIBE_CLASS(NeedStarsPopupView, (BaseView), (), (), (_playButton, _closeButton))
};

}  // namespace Kavo::Features::Saga
