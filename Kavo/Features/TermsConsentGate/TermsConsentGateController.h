/*
 * Holds the player at the start until he has accepted the terms. The gate asks the consent service
 * first and completes at once if he did so earlier; otherwise it runs the popup controller and
 * grants the consent after that has closed. The popup itself stores nothing: it waits for the tap
 * and opens linked pages.
 */
#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Network/WebPages.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"

namespace Kavo::Features::TermsConsentGate {

// Completes once the player has accepted the terms, now or earlier.
class TermsConsentGateController final : public ControllerWithResultBase<> {
public:
    TermsConsentGateController(Ref<ITermsConsentGateService> consent, Ref<IShowPopupControllerCommand> showPopup,
                               Ref<IInputBlockOverlay> inputBlock)
        : _consent(std::move(consent)), _showPopup(std::move(showPopup)), _inputBlock(std::move(inputBlock)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Puts the transition's input block back on every way out, also when the popup is cancelled
    // and this throws.
    Task<> AskAsync(CancellationToken token);

    const Ref<ITermsConsentGateService> _consent;
    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<IInputBlockOverlay> _inputBlock;
};

// Shows the terms over the transition that covers the start, and closes when they are accepted.
class TermsConsentGatePopupController final : public SuspendableViewController<> {
public:
    TermsConsentGatePopupController(Ref<UIPlaceholder> placeholder, Ref<WebPages> pages)
        : _placeholder(std::move(placeholder)), _pages(std::move(pages)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnLinkClicked(const std::string& address);

    const Ref<UIPlaceholder> _placeholder;
    const Ref<WebPages> _pages;
    // A member, so that links still work while FlowAsync waits for the tap.
    Subscription _linkClicked;
};

}  // namespace Kavo::Features::TermsConsentGate
