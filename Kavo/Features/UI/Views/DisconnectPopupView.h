/*
 * Lets the controller of the disconnect popup wait for the button that closes it, through an
 * interface that hides the button.
 */
#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::UI {

class IDisconnectPopupView : public virtual IBaseView {
public:
    // Finishes with the tap; hiding the view is left to the caller.
    virtual Task<> WaitForCloseAsync(CancellationToken token) = 0;
};

class DisconnectPopupView : public BaseView, public IDisconnectPopupView {
public:
    Task<> WaitForCloseAsync(CancellationToken token) override { return _gotItButton->NextClick(std::move(token)); }

private:
    Handle<Button> _gotItButton;

    BOOST_DESCRIBE_CLASS(DisconnectPopupView, (BaseView), (), (), (_gotItButton))
};

}  // namespace Kavo::Features::UI
