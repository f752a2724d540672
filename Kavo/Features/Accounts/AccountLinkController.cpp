#include "Kavo/Features/Accounts/AccountLinkController.h"

#include "Kavo/Features/Accounts/Restore/AccountRestoreFlowController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::Accounts {

Task<> AccountLinkController::FlowAsync(CancellationToken token) {
    const auto choice = _restores->BeginChoice();
    const auto link = co_await _linking->LinkAsync(Args(), SignInTrigger::User, token);
    token.ThrowIfCancelled();
    switch (link.Kind) {
        case LinkResultKind::Linked:
        case LinkResultKind::AlreadyLinked:
            if (Args() == _facebook) {
                co_await ApplyFacebookProfileAsync(token);
            }
            break;
        case LinkResultKind::BelongsToOtherUser:
            co_await ExecuteAndWaitResultAsync<AccountRestoreFlowController>(
                {Args(), link.RestoreAuthenticator, RestoreTrigger::Settings}, token);
            break;
        case LinkResultKind::NotLoggedIn:
        case LinkResultKind::Failed:
            co_await _showPopup->ShowAsync<UI::GenericErrorPopupController>(
                {.Title = {"Common", "common.error"},
                 .Message = {"Common", "common.something-went-wrong"},
                 .ActionLabel = {"Common", "common.ok"}},
                token);
            break;
        case LinkResultKind::Canceled:
        case LinkResultKind::NotAvailable:
            break;
    }
    Complete();
}

// The player gets his Facebook name and picture even if the picture can't be loaded now.
Task<> AccountLinkController::ApplyFacebookProfileAsync(CancellationToken token) {
    const auto kept = co_await Settled(_facebookPictures->UpdateAsync(_facebook->FacebookUserId(), token));
    token.ThrowIfCancelled();
    if (!kept.IsCompleted()) {
        ErrorHandler::Report(Errors::Friends::AvatarLoadFailedWarning, "The player's Facebook picture is missing",
                             kept.Error());
    }
    _profile->ApplyFacebookProfile(_facebook->ProfileName(), _facebook->FacebookUserId());
}

}  // namespace Kavo::Features::Accounts
