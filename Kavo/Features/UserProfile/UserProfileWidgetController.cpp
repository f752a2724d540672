/*
 * Keeps the avatar in the lobby widget up to date and opens the edit popup on a click. Each
 * profile update starts a new load under its own token, which descends from the token of the
 * widget's lifetime, so disposal ends the load and the popup alike.
 */
#include "Kavo/Features/UserProfile/UserProfileWidgetController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/UserProfile/EditUserProfilePopupController.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Features::UserProfile {

COMPONENT(UserProfileWidgetView);

static const ClassLogger Log("UserProfileWidgetController");

void UserProfileWidgetController::Initialize() {
    AddDisposable(_profile->OnProfileUpdated().Subscribe(this, &UserProfileWidgetController::OnProfileUpdated));
    AddDisposable(View()->ClickedEvent().Subscribe(this, &UserProfileWidgetController::OnProfileClicked));
    // The first picture is loaded here, without waiting for an update.
    OnProfileUpdated();
}

void UserProfileWidgetController::Dispose() {
    _lifetime.Cancel();
    ViewController::Dispose();
}

// Ends the last loading, because a picture that comes late must not replace a newer one.
void UserProfileWidgetController::OnProfileUpdated() {
    std::exchange(_loading, CancellationSource(_lifetime.Token())).Cancel();
    Forget(LoadAvatarAsync(_loading.Token()), Log, _loading.Token());
}

// Tries the Facebook picture first and falls back to the asset for the profile's avatar id when
// there is no Facebook user or no picture came back. If both give null, the picture already shown
// stays.
Task<> UserProfileWidgetController::LoadAvatarAsync(CancellationToken token) {
    Ref<const Picture> avatar;
    if (const auto facebookId = _profile->FacebookUserId()) {
        avatar = co_await _facebookPictures->LoadAsync(*facebookId, FacebookAvatarMask::RoundedSquare, token);
        token.ThrowIfCancelled();
    }
    if (!avatar) {
        avatar = co_await Assets().LoadAssetAsync<Picture>(UserProfileAssetPaths::Avatar(_profile->AvatarId()), token);
        token.ThrowIfCancelled();
    }
    if (avatar) {
        View()->SetAvatar(std::move(avatar));
    }
}

void UserProfileWidgetController::OnProfileClicked() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::Profile);
    Forget(_showPopup->ShowAsync<EditUserProfilePopupController>(_lifetime.Token()), Log, _lifetime.Token());
}

}  // namespace Kavo::Features::UserProfile
