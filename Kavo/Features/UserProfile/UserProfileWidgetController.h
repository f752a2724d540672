/*
 * Ties the profile service to the widget view: updates lead to avatar loads, clicks to an
 * analytics event and the edit popup. Initialize makes the subscriptions and has to run before the
 * widget reacts to anything; Dispose cancels what is still running.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"
#include "Kavo/Features/UserProfile/Views/UserProfileWidgetView.h"

namespace Kavo::Features::UserProfile {

// Shows how the player looks, and opens the popup where he changes that.
class UserProfileWidgetController final : public ViewController<UserProfileWidgetView>, public IInitializable {
public:
    UserProfileWidgetController(Ref<IUserProfileService> profile, Ref<IFacebookProfilePictureLoader> facebookPictures,
                                Ref<IUiAnalyticsTracker> analytics, Ref<IShowPopupControllerCommand> showPopup)
        : _profile(std::move(profile)),
          _facebookPictures(std::move(facebookPictures)),
          _analytics(std::move(analytics)),
          _showPopup(std::move(showPopup)) {}

    void Initialize() override;
    void Dispose() override;

private:
    void OnProfileUpdated();
    void OnProfileClicked();
    Task<> LoadAvatarAsync(CancellationToken token);

    const Ref<IUserProfileService> _profile;
    const Ref<IFacebookProfilePictureLoader> _facebookPictures;
    const Ref<IUiAnalyticsTracker> _analytics;
    const Ref<IShowPopupControllerCommand> _showPopup;
    // Parent of every load token and the source of the popup's token; cancelled once, in Dispose.
    CancellationSource _lifetime;
    // Belongs to the newest load only and is replaced on every profile update.
    CancellationSource _loading;
};

}  // namespace Kavo::Features::UserProfile
