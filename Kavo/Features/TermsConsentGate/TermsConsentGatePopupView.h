/*
 * Gives the popup's controller the two things a player can do with the terms: accept them or tap a
 * link in the message.
 */
#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Tooltips/RichTextLinkHandler.h"

namespace Kavo::Features::TermsConsentGate {

class TermsConsentGatePopupView : public BaseView {
public:
    // Ends with the next click, so it has to be called before the tap that should count.
    Task<> WaitForAcceptAsync(CancellationToken token) { return _acceptButton->NextClick(std::move(token)); }
    // Raised with the address of the page.
    Event<std::string>& LinkClicked() { return _message->LinkClicked; }

private:
    Handle<Button> _acceptButton;
    Handle<RichTextLinkHandler> _message;

    BOOST_DESCRIBE_CLASS(TermsConsentGatePopupView, (BaseView), (), (), (_acceptButton, _message))
};

}  // namespace Kavo::Features::TermsConsentGate
