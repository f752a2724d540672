#pragma once

#include "Kavo/Core/Accounts/AccountLinkingService.h"
#include "Kavo/Core/Accounts/PendingRestoreAccount.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace Kavo::Features::Accounts {

// Links the player's account with a way to sign in that he has chosen, and tells him if that fails:
//
//     co_await ExecuteAndWaitResultAsync<AccountLinkController>(provider, token);
class AccountLinkController final : public ControllerWithResultBase<Ref<IAccountProvider>> {
public:
    AccountLinkController(Ref<IAccountLinkingService> linking, Ref<IShowPopupControllerCommand> showPopup,
                          Ref<FacebookAccountProvider> facebook, Ref<UserProfile::IUserProfileService> profile,
                          Ref<UserProfile::IFacebookProfilePictureLoader> facebookPictures,
                          Ref<PendingRestoreAccount> restores)
        : _linking(std::move(linking)),
          _showPopup(std::move(showPopup)),
          _facebook(std::move(facebook)),
          _profile(std::move(profile)),
          _facebookPictures(std::move(facebookPictures)),
          _restores(std::move(restores)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> ApplyFacebookProfileAsync(CancellationToken token);

    const Ref<IAccountLinkingService> _linking;
    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<FacebookAccountProvider> _facebook;
    const Ref<UserProfile::IUserProfileService> _profile;
    const Ref<UserProfile::IFacebookProfilePictureLoader> _facebookPictures;
    const Ref<PendingRestoreAccount> _restores;
};

}  // namespace Kavo::Features::Accounts
