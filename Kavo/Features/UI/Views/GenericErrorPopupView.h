/*
 * Describes the error popup to its controller as two steps: Setup fills in the texts and decides
 * about the button, then WaitForCloseAsync waits for a tap on it. The view behind the interface
 * binds the texts to localized labels.
 */
#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Features::UI {

class IGenericErrorPopupView : public virtual IBaseView {
public:
    // Without an action there is no button, and nothing closes it.
    virtual void Setup(const Localization::Entry& title, const Localization::Entry& message,
                       const std::optional<Localization::Entry>& action) = 0;
    // Finishes with the tap, but doesn't hide the view. If Setup got no action, there is nothing
    // to tap, and the caller has to end the wait with the token.
    virtual Task<> WaitForCloseAsync(CancellationToken token) = 0;
};

class GenericErrorPopupView : public BaseView, public IGenericErrorPopupView {
public:
    void Setup(const Localization::Entry& title, const Localization::Entry& message,
               const std::optional<Localization::Entry>& action) override;
    Task<> WaitForCloseAsync(CancellationToken token) override { return _actionButton->NextClick(std::move(token)); }

private:
    Handle<LocalizedLabel> _titleText;
    Handle<LocalizedLabel> _messageText;
    Handle<LocalizedLabel> _actionText;
    Handle<Button> _actionButton;

    BOOST_DESCRIBE_CLASS(GenericErrorPopupView, (BaseView), (), (),
                         (_titleText, _messageText, _actionText, _actionButton))
};

}  // namespace Kavo::Features::UI
