#include "Kavo/Features/TermsConsentGate/TermsConsentGateController.h"

#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Features/TermsConsentGate/TermsConsentGatePopupView.h"

namespace Kavo::Features::TermsConsentGate {

static constexpr auto viewKey = "Kavo/Features/TermsConsentGate/Content/kavo-ui-popup-terms-and-privacy";

Task<> TermsConsentGateController::FlowAsync(CancellationToken token) {
    if (!_consent->DidConsent()) {
        co_await AskAsync(token);
    }
    Complete();
}

Task<> TermsConsentGateController::AskAsync(CancellationToken token) {
    // While the transition covers the screen, it keeps all taps away. That block is lifted as long as the popup is
    // open.
    _inputBlock->Unlock(TransitionScreenController::InputBlockSource);
    const Subscription block([this] { _inputBlock->Lock(TransitionScreenController::InputBlockSource); });
    // If the popup is cancelled, this throws, so that it doesn't count as consent.
    co_await _showPopup->ShowAsync<TermsConsentGatePopupController>(
        token, {.Backdrop = std::nullopt, .HideActiveScreen = false});
    token.ThrowIfCancelled();
    _consent->GrantConsent();
}

Task<> TermsConsentGatePopupController::FlowAsync(CancellationToken token) {
    const auto view =
        co_await LoadViewAsync<TermsConsentGatePopupView>(viewKey, _placeholder->OverTransitionPopupsContainer, token);
    _linkClicked = view->LinkClicked().Subscribe(this, &TermsConsentGatePopupController::OnLinkClicked);
    // A tap counts while the popup still appears.
    const auto accepted = view->WaitForAcceptAsync(token);
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await accepted;
    Close();
}

void TermsConsentGatePopupController::OnLinkClicked(const std::string& address) {
    if (!address.empty()) {
        _pages->Open(address);
    }
}

}  // namespace Kavo::Features::TermsConsentGate
