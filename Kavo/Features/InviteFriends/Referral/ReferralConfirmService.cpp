/*
 * Stores the reference of a followed link and brings it to the server. A new link, a login and the
 * start of the service all lead to ConfirmPendingReferenceAsync, which lets one attempt run at a
 * time and waits for the login. ConfirmAsync then sends the reference, and the outcome decides
 * whether it is cleared or kept.
 */
#include "Kavo/Features/InviteFriends/Referral/ReferralConfirmService.h"

namespace Kavo::Features::InviteFriends {

static const ClassLogger Log("ReferralConfirmService");

void ReferralConfirmService::Initialize() {
    _handler = _deepLinks->Register(
        Make<ReferralDeepLinkHandler>([weak = Weak<ReferralConfirmService>(Self(this))](std::string reference) {
            if (const auto service = weak.lock()) {
                service->SavePendingReference(std::move(reference));
            }
        }));
    _loggedIn = _login->LoggedIn().Subscribe(
        this, [](ReferralConfirmService* self, const LoginStatus&) { self->ConfirmPendingReference(); });
    ConfirmPendingReference();
}

void ReferralConfirmService::Dispose() {
    _loggedIn.Reset();
    _handler.Reset();
    _lifetime.Cancel();
}

void ReferralConfirmService::SavePendingReference(std::string reference) {
    _pendingReference.Set(std::move(reference));
    ConfirmPendingReference();
}

void ReferralConfirmService::ConfirmPendingReference() {
    Forget(ConfirmPendingReferenceAsync(_lifetime.Token()), Log, _lifetime.Token());
}

Task<> ReferralConfirmService::ConfirmPendingReferenceAsync(CancellationToken token) {
    const auto reference = _pendingReference.Get();
    // The test for an empty reference comes first, so that returning there leaves the flag unset.
    // A second attempt returns before it creates the subscription below, and so can't clear the
    // flag of the first.
    if (reference.empty() || std::exchange(_isConfirming, true)) {
        co_return;
    }
    const Subscription end([this] { _isConfirming = false; });
    const auto status = co_await _login->WaitForLoginAsync(token);
    token.ThrowIfCancelled();
    if (status.IsSuccessful()) {
        co_await ConfirmAsync(reference, token);
    }
}

Task<> ReferralConfirmService::ConfirmAsync(std::string reference, CancellationToken token) {
    // Settled turns a failure into a value. The token is checked before that value, so a shutdown
    // isn't reported as a failed confirm.
    const auto confirmed = co_await Settled(_client->ConfirmAsync(reference, token));
    token.ThrowIfCancelled();
    if (confirmed.IsCompleted()) {
        Log->Info("Referral '" + reference + "' confirmed");
        ClearPendingReference(reference);
        co_return;
    }
    const auto* refusal = As<ApiException>(confirmed.Error());
    // A 404 drops the reference, for instance, while a 503 or an error that is no ApiException
    // keeps it.
    if (refusal && refusal->StatusCode >= 400 && refusal->StatusCode <= 499) {
        ErrorHandler::Report(Errors::InviteFriends::ReferralConfirmRejectedWarning,
                             "Referral confirm was rejected, dropping it", confirmed.Error());
        ClearPendingReference(reference);
    } else {
        ErrorHandler::Report(Errors::InviteFriends::ReferralConfirmFailedWarning,
                             "Referral confirm failed, will retry on the next launch", confirmed.Error());
    }
}

void ReferralConfirmService::ClearPendingReference(const std::string& reference) {
    // If "bo" was stored while "ann" was being sent, "bo" stays for a later attempt.
    if (_pendingReference.Get() == reference) {
        _pendingReference.Set("");
    }
}

}  // namespace Kavo::Features::InviteFriends
