/*
 * Holds the state of the open popup: what is chosen, what the player changed himself, and whether
 * Facebook locks it. The handlers, the loading tasks and the profile's updates share these fields,
 * so a task has to check them again after each wait.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/Login/ILinkedCredentialTypes.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Presentation/PopupOverlayManager.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"
#include "Kavo/Features/UserProfile/Views/EditUserProfilePopupView.h"

namespace Kavo::Features::UserProfile {

// Fills the popup, and does what the player taps in it. A player who shows his Facebook picture can change neither that
// nor the name that came with it.
class EditUserProfilePopupViewController final : public ViewController<IEditUserProfilePopupView>,
                                                 public IInitializable {
public:
    // The user id is read once and kept as a copy; the provider itself isn't stored.
    EditUserProfilePopupViewController(Ref<IUserProfileService> profile,
                                       Ref<IFacebookProfilePictureLoader> facebookPictures,
                                       Ref<IUserDataProvider> userData, Ref<IUiAnalyticsTracker> analytics,
                                       Ref<IShowPopupControllerCommand> showPopup, Ref<IPopupOverlayManager> overlays,
                                       Ref<ILinkedCredentialTypes> linked,
                                       Ref<Accounts::FacebookAccountProvider> facebook)
        : _profile(std::move(profile)),
          _facebookPictures(std::move(facebookPictures)),
          _userId(userData->UserId()),
          _analytics(std::move(analytics)),
          _showPopup(std::move(showPopup)),
          _overlays(std::move(overlays)),
          _linked(std::move(linked)),
          _facebook(std::move(facebook)) {}

    void Initialize() override;
    void Dispose() override;

private:
    using Buttons = std::vector<Handle<UserProfileAvatarButtonView>>;

    // Runs a task under `_lifetime`, without awaiting it.
    void Start(Task<> task);
    void Track(const char* button) const;
    bool IsFacebookSignedIn() const;

    Task<> PopulateAvatarGridAsync(CancellationToken token);
    Task<> PopulateFlagGridAsync(CancellationToken token);
    // Changes only how the cells look. The chosen id has to be set by the caller.
    static void Select(const Buttons& buttons, const std::string& id);
    // For an avatar that the game doesn't have, returns the picture of an unknown player.
    Task<Ref<const Picture>> LoadAvatarAsync(std::string avatarId, CancellationToken token);

    // Shows what the profile holds, whereas ChangeAvatarAsync() shows what the player has tapped.
    Task<> SetCurrentAvatarAsync(CancellationToken token);
    // Shows `_chosenCountryId`, so it serves both the profile's country and a tapped one.
    Task<> SetCurrentFlagAsync(CancellationToken token);
    Task<> ChangeAvatarAsync(CancellationToken token);
    void ValidateNickname(const std::string& nickname);

    void OnProfileUpdated();
    void OnNicknameChanged(const std::string& nickname);
    void OnAvatarClicked(const std::string& avatarId);
    void OnFlagClicked(const std::string& countryId);
    void OnFacebookConnectClicked(const std::string&);
    void OnCopyId();
    void OnSave(const std::string& nickname);
    Task<> ConnectFacebookAsync(CancellationToken token);
    // Is never undone while the popup is open. Needs the Facebook user to be in the profile
    // already, as it takes the name from there.
    void ApplyFacebookLock();

    const Ref<IUserProfileService> _profile;
    const Ref<IFacebookProfilePictureLoader> _facebookPictures;
    const std::string _userId;
    const Ref<IUiAnalyticsTracker> _analytics;
    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<IPopupOverlayManager> _overlays;
    const Ref<ILinkedCredentialTypes> _linked;
    const Ref<Accounts::FacebookAccountProvider> _facebook;

    // Cancelled once, in Dispose(). A task started with its token mustn't use the view after that.
    CancellationSource _lifetime;
    // Grows while the grid is being filled, so it may be incomplete when a handler goes through
    // it.
    Buttons _avatarButtons;
    Buttons _flagButtons;
    // The name that the popup has put into the input.
    std::string _shownNickname;
    // What the grids show as selected. It starts as the profile's value and follows the profile
    // until the player picks another.
    std::string _chosenAvatarId;
    std::string _chosenCountryId;
    // These three tell the player's own changes from the profile's values. A set one keeps
    // OnProfileUpdated() from replacing the value, and lets OnSave() send it.
    bool _isNicknameTyped = false;
    bool _isAvatarPicked = false;
    bool _isCountryPicked = false;
    // Set at the start or by ApplyFacebookLock(), and never cleared.
    bool _hasFacebookProfile = false;
    // True from the tap on the connect cell until the account popup's overlay is taken down.
    bool _isConnecting = false;
};

}  // namespace Kavo::Features::UserProfile
