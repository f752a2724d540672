/*
 * Registers what the profile feature consists of, with the client, the service and the picture
 * loader as singletons behind their interfaces, and the controllers together with their views.
 */
#include "Kavo/Features/UserProfile/UserProfileInstaller.h"

#include "Kavo/Features/UserProfile/EditUserProfilePopupViewController.h"
#include "Kavo/Features/UserProfile/FacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/UserProfileService.h"
#include "Kavo/Features/UserProfile/UserProfileWidgetController.h"

namespace Kavo::Features::UserProfile {

void UserProfileInstaller::Install(ContainerBuilder& builder) {
    builder.Register<UserProfileApiClient>(Lifetime::Singleton).As<IUserProfileApiClient>();
    RegisterRemoteFeatureState<UserProfileState>(builder);
    // There must be one instance only: it holds the line of unsent changes, and a second one would
    // send its own without waiting for them.
    builder.Register<UserProfileService>(Lifetime::Singleton).As<IUserProfileService>();
    builder.Register<FacebookProfilePictureLoader>(Lifetime::Singleton).As<IFacebookProfilePictureLoader>();
    RegisterViewController<UserProfileWidgetController, UserProfileWidgetView>(builder);
    RegisterViewController<EditUserProfilePopupViewController, EditUserProfilePopupView>(builder);
}

}  // namespace Kavo::Features::UserProfile
