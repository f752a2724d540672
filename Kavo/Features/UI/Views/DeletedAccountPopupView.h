/*
 * Lets the controller of the deleted account popup hear the support button through an interface,
 * without knowing the button itself.
 */
#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::UI {

class IDeletedAccountPopupView : public virtual IBaseView {
public:
    // An event and not a wait for one click, since the player may tap again and again.
    virtual Event<>& ContactSupportClicked() = 0;
};

class DeletedAccountPopupView : public BaseView, public IDeletedAccountPopupView {
public:
    Event<>& ContactSupportClicked() override { return _contactSupportButton->Clicked; }

private:
    Handle<Button> _contactSupportButton;

    BOOST_DESCRIBE_CLASS(DeletedAccountPopupView, (BaseView), (), (), (_contactSupportButton))
};

}  // namespace Kavo::Features::UI
