#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::Monetization {

// The frame of every offer. Each offer's own layout fills it: with an engine, an entry view for each entry, and a
// timer.
class OfferPopupView : public BaseView {
public:
    Event<>& CloseClicked() { return _closeButton->Clicked; }
    // While it is locked, only the close button can be tapped.
    void SetLocked(bool isLocked) { _contentGroup->Interactable = !isLocked; }

private:
    Handle<Button> _closeButton;
    Handle<CanvasGroup> _contentGroup;

    BOOST_DESCRIBE_CLASS(OfferPopupView, (BaseView), (), (), (_closeButton, _contentGroup))
};

// Each layout has one of the views below. Its type says by which rules the layout's entries can be claimed.
class SimpleOfferView : public Component, public virtual IView {
    BOOST_DESCRIBE_CLASS(SimpleOfferView, (Component), (), (), ())
};
class OnePlusXOfferView : public Component, public virtual IView {
    BOOST_DESCRIBE_CLASS(OnePlusXOfferView, (Component), (), (), ())
};

}  // namespace Kavo::Features::Monetization
