/*
 * Fills the popup with the player's name, id, avatars and flags, and hands his changes to the
 * profile service when he saves. Initialize() starts the loading tasks and subscribes to the view.
 * The handlers then record what is chosen and whether the player chose it himself;
 * OnProfileUpdated() leaves such choices alone, and OnSave() sends them. The loading tasks share
 * one token, which Dispose() cancels. Once the profile has a Facebook user, be it at the start, by
 * an update or after connecting, the name and the avatars are locked.
 */
#include "Kavo/Features/UserProfile/EditUserProfilePopupViewController.h"

#include "Engine/Assets/Template.h"
#include "Engine/Host/Device.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/UI/ShortMessage.h"
#include "Kavo/Features/Accounts/AccountLinkController.h"
#include "Kavo/Features/UserProfile/NickNameValidation.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Features::UserProfile {

static const ClassLogger Log("EditUserProfilePopupViewController");
// Creates only a few cells in each frame, because all at once would hold up the popup.
static constexpr std::size_t CellsPerFrame = 4;

void EditUserProfilePopupViewController::Initialize() {
    // The tasks started below read these fields, so they have to be set first.
    _chosenAvatarId = _profile->AvatarId();
    _chosenCountryId = _profile->Country();
    _hasFacebookProfile = _profile->FacebookUserId().has_value();
    Start(SetCurrentAvatarAsync(_lifetime.Token()));
    Start(SetCurrentFlagAsync(_lifetime.Token()));
    Start(PopulateAvatarGridAsync(_lifetime.Token()));
    Start(PopulateFlagGridAsync(_lifetime.Token()));

    const auto& view = View();
    _shownNickname = _profile->Nickname();
    view->SetNickname(_shownNickname);
    view->SetUserId(_userId);
    view->ShowAvatarsPanel();
    using Self = EditUserProfilePopupViewController;
    AddDisposable(_profile->OnProfileUpdated().Subscribe(this, &Self::OnProfileUpdated));
    // Subscribed after SetNickname(), so the name put in above doesn't count as typed. It hasn't
    // been checked by the handler either, which is why ValidateNickname() is called directly
    // below.
    AddDisposable(view->NicknameChanged().Subscribe(this, &Self::OnNicknameChanged));
    AddDisposable(view->CopyIdClicked().Subscribe(this, &Self::OnCopyId));
    AddDisposable(view->SaveClicked().Subscribe(this, &Self::OnSave));
    AddDisposable(view->AvatarsTabSelected().Subscribe(this, [](Self* self) { self->View()->ShowAvatarsPanel(); }));
    AddDisposable(view->FlagsTabSelected().Subscribe(this, [](Self* self) { self->View()->ShowFlagsPanel(); }));
    if (_hasFacebookProfile) {
        view->SetNicknameEditable(false);
        view->SetSaveButtonInteractable(false);
    } else {
        ValidateNickname(_shownNickname);
    }
}

// The server's profile may arrive while the popup is open. What the player has chosen by then stays.
void EditUserProfilePopupViewController::OnProfileUpdated() {
    // A locked popup has nothing left to update. While the player is connecting,
    // ConnectFacebookAsync() reads the profile itself as soon as the account popup has closed.
    if (_hasFacebookProfile || _isConnecting) {
        return;
    }
    if (_profile->FacebookUserId()) {
        ApplyFacebookLock();
        // Drops an avatar picked before. If the flag stayed set, SetCurrentAvatarAsync() would
        // load the Facebook picture and then not show it.
        _isAvatarPicked = false;
        Start(SetCurrentAvatarAsync(_lifetime.Token()));
    } else if (!_isAvatarPicked) {
        _chosenAvatarId = _profile->AvatarId();
        Select(_avatarButtons, _chosenAvatarId);
        Start(SetCurrentAvatarAsync(_lifetime.Token()));
    }
    // The lock may have been applied just above. It has already set the name, and validating that
    // here could enable the Save button again.
    if (!_hasFacebookProfile && !_isNicknameTyped) {
        _shownNickname = _profile->Nickname();
        View()->SetNickname(_shownNickname);
        // SetNickname() also raises NicknameChanged, and the input may have cut the name off. The player hasn't typed
        // that.
        _isNicknameTyped = false;
        ValidateNickname(_shownNickname);
    }
    if (!_isCountryPicked) {
        _chosenCountryId = _profile->Country();
        Select(_flagButtons, _chosenCountryId);
        Start(SetCurrentFlagAsync(_lifetime.Token()));
    }
}

void EditUserProfilePopupViewController::Dispose() {
    // The running tasks use this object and its view, so they are told to stop before the base
    // class is disposed.
    _lifetime.Cancel();
    ViewController::Dispose();
}

// Lets the handlers, which aren't coroutines, begin work that goes on after they return. The token
// ends that work together with the popup.
void EditUserProfilePopupViewController::Start(Task<> task) {
    Forget(std::move(task), Log, _lifetime.Token());
}

void EditUserProfilePopupViewController::Track(const char* button) const {
    _analytics->TrackAction(UiScreens::EditProfilePopup, button);
}

// True also for an account that is linked while the profile doesn't show its picture. The connect
// cell is disabled in both cases.
bool EditUserProfilePopupViewController::IsFacebookSignedIn() const {
    return _hasFacebookProfile || IsLinked(*_linked, *_facebook);
}

// Takes the id by value, because the caller's string may change or be gone while the picture
// loads.
Task<Ref<const Picture>> EditUserProfilePopupViewController::LoadAvatarAsync(std::string avatarId,
                                                                             CancellationToken token) {
    auto avatar = co_await Assets().LoadAssetAsync<Picture>(UserProfileAssetPaths::Avatar(avatarId), token);
    if (!avatar) {
        avatar = co_await Assets().LoadAssetAsync<Picture>(UserProfileAssetPaths::Avatar(UserProfileAvatarIds::Unknown),
                                                           token);
    }
    // The popup may have been closed during the load. Throwing here keeps the callers from using
    // its view.
    token.ThrowIfCancelled();
    co_return avatar;
}

Task<> EditUserProfilePopupViewController::PopulateAvatarGridAsync(CancellationToken token) {
    using Self = EditUserProfilePopupViewController;
    const auto cell = co_await Assets().LoadAssetAsync<Template<UserProfileAvatarButtonView>>(
        "Kavo/Features/UserProfile/Content/UserProfileAvatarButton", token);
    // The connect cell comes first and is built like the others; only its selection, its
    // interactability and its handler differ.
    std::vector<std::string> ids{UserProfileAvatarIds::FacebookConnectPlaceholder};
    std::ranges::copy(UserProfileAvatarIds::All(), std::back_inserter(ids));
    for (const auto& id : ids) {
        auto avatar = co_await LoadAvatarAsync(id, token);
        const auto button = Instantiate(cell, View()->AvatarGridContainer().Get());
        button->Setup(id, std::move(avatar));
        const bool isConnect = id == UserProfileAvatarIds::FacebookConnectPlaceholder;
        // The state is read after the picture has loaded, and nothing is awaited from here until
        // the cell is in `_avatarButtons`. So a choice or a lock made meanwhile isn't missed:
        // Select() and ApplyFacebookLock() reach the cells in the list, and later cells take the
        // new state here.
        button->SetSelected(isConnect ? _hasFacebookProfile : !_hasFacebookProfile && id == _chosenAvatarId);
        button->SetInteractable(isConnect ? !IsFacebookSignedIn() : !_hasFacebookProfile);
        AddDisposable(
            button->Clicked.Subscribe(this, isConnect ? &Self::OnFacebookConnectClicked : &Self::OnAvatarClicked));
        _avatarButtons.push_back(button);
        if (_avatarButtons.size() % CellsPerFrame == 0) {
            co_await NextFrame(token);
        }
    }
    // Shows the cells a few at a time, because each picture is drawn when it is first seen.
    for (std::size_t i = 0; i < _avatarButtons.size(); i++) {
        _avatarButtons[i]->SetVisible(true);
        // With 4 cells per frame it waits after the indices 3, 7, 11 and so on.
        if (i % CellsPerFrame == CellsPerFrame - 1) {
            co_await NextFrame(token);
        }
    }
}

Task<> EditUserProfilePopupViewController::PopulateFlagGridAsync(CancellationToken token) {
    const auto cell = co_await Assets().LoadAssetAsync<Template<UserProfileAvatarButtonView>>(
        "Kavo/Features/UserProfile/Content/UserProfileFlagButton", token);
    for (const auto& id : UserProfileCountryIds::All()) {
        auto flag = co_await Assets().LoadAssetAsync<Picture>(UserProfileAssetPaths::Flag(id), token);
        const auto button = Instantiate(cell, View()->FlagGridContainer().Get());
        button->Setup(id, std::move(flag));
        button->SetSelected(id == _chosenCountryId);
        // A flag is seen as soon as it is made, whereas the avatars wait until their whole grid is
        // built.
        button->SetVisible(true);
        AddDisposable(button->Clicked.Subscribe(this, &EditUserProfilePopupViewController::OnFlagClicked));
        _flagButtons.push_back(button);
        if (_flagButtons.size() % CellsPerFrame == 0) {
            co_await NextFrame(token);
        }
    }
}

// Unselects the others too, so at most the cells with this id are selected. None is if the id
// isn't in the grid.
void EditUserProfilePopupViewController::Select(const Buttons& buttons, const std::string& id) {
    for (const auto& button : buttons) {
        button->SetSelected(button->AvatarId() == id);
    }
}

Task<> EditUserProfilePopupViewController::SetCurrentAvatarAsync(CancellationToken token) {
    Ref<const Picture> avatar;
    // A Facebook picture goes before the game's avatar. The loader returns null for an empty id,
    // and then the avatar is taken.
    if (const auto facebookId = _profile->FacebookUserId()) {
        avatar = co_await _facebookPictures->LoadAsync(*facebookId, FacebookAvatarMask::RoundedSquare, token);
    }
    if (!avatar) {
        avatar = co_await LoadAvatarAsync(_profile->AvatarId(), token);
    }
    token.ThrowIfCancelled();
    // The player may have tapped an avatar during the load, and ChangeAvatarAsync() shows that
    // one.
    if (!_isAvatarPicked) {
        View()->SetPopupAvatar(std::move(avatar));
    }
}

Task<> EditUserProfilePopupViewController::SetCurrentFlagAsync(CancellationToken token) {
    auto flag = co_await Assets().LoadAssetAsync<Picture>(UserProfileAssetPaths::Flag(_chosenCountryId), token);
    token.ThrowIfCancelled();
    View()->SetPopupFlag(std::move(flag));
}

void EditUserProfilePopupViewController::OnNicknameChanged(const std::string& nickname) {
    // Going back to the shown name undoes the change: with "Anna" shown, "Ann" sets the flag and
    // "Anna" clears it again.
    _isNicknameTyped = nickname != _shownNickname;
    ValidateNickname(nickname);
}

// Sets the button and the message from the same result, so Save is never enabled here beside an
// error.
void EditUserProfilePopupViewController::ValidateNickname(const std::string& nickname) {
    const auto result = NickNameValidationUtils::Validate(nickname);
    View()->SetSaveButtonInteractable(result.IsValid());
    View()->SetValidationError(result.IsValid() ? "" : NickNameValidationUtils::GetErrorMessage(result.Error));
}

void EditUserProfilePopupViewController::OnAvatarClicked(const std::string& avatarId) {
    if (_hasFacebookProfile) {
        return;
    }
    Track(UiButtons::Avatar);
    // Tapping the avatar that is already chosen isn't a pick. Because of `|=`, a pick is
    // remembered even if the player returns to the first one: from A, tapping B and then A leaves
    // the flag set, with A chosen.
    _isAvatarPicked |= std::exchange(_chosenAvatarId, avatarId) != avatarId;
    Select(_avatarButtons, _chosenAvatarId);
    Start(ChangeAvatarAsync(_lifetime.Token()));
}

Task<> EditUserProfilePopupViewController::ChangeAvatarAsync(CancellationToken token) {
    // A copy, to be compared after the load. The lock is checked then as well, so a late avatar
    // can't cover the Facebook picture.
    const auto avatarId = _chosenAvatarId;
    auto avatar = co_await LoadAvatarAsync(avatarId, token);
    // The player may have picked another avatar meanwhile.
    if (avatarId == _chosenAvatarId && !_hasFacebookProfile) {
        co_await View()->ChangeAvatarAsync(std::move(avatar), token);
    }
}

void EditUserProfilePopupViewController::OnFlagClicked(const std::string& countryId) {
    // Works as in OnAvatarClicked(): only a different country sets the flag, and it stays set.
    _isCountryPicked |= std::exchange(_chosenCountryId, countryId) != countryId;
    Select(_flagButtons, _chosenCountryId);
    Start(SetCurrentFlagAsync(_lifetime.Token()));
}

void EditUserProfilePopupViewController::OnCopyId() {
    Track(UiButtons::CopyId);
    if (!_userId.empty()) {
        Device().Copy(_userId);
        ShortMessage::Show("common.copied");
    }
}

void EditUserProfilePopupViewController::OnSave(const std::string& nickname) {
    if (_hasFacebookProfile) {
        return;
    }
    Track(UiButtons::Save);
    // UpdateProfile() needs a valid name, so the text is checked here too. If it is invalid, the
    // avatar and the flag aren't sent either.
    if (NickNameValidationUtils::Validate(nickname).IsValid()) {
        const auto isNew = _isNicknameTyped && nickname != _profile->Nickname();
        // Only what the player has changed is passed on; nullopt leaves a value as it is. A player
        // who only picks a flag thus sends neither name nor avatar.
        _profile->UpdateProfile(isNew ? std::optional(nickname) : std::nullopt,
                                _isAvatarPicked ? std::optional(_chosenAvatarId) : std::nullopt,
                                _isCountryPicked ? std::optional(_chosenCountryId) : std::nullopt);
    }
}

void EditUserProfilePopupViewController::OnFacebookConnectClicked(const std::string&) {
    // The exchange lets only the first tap through. Further taps find `_isConnecting` set and do
    // nothing until the account popup is done.
    if (!IsFacebookSignedIn() && !std::exchange(_isConnecting, true)) {
        Start(ConnectFacebookAsync(_lifetime.Token()));
    }
}

Task<> EditUserProfilePopupViewController::ConnectFacebookAsync(CancellationToken token) {
    {
        const auto overlay =
            _overlays->PushOverlay(_overlays->IsOverlayVisible() ? Backdrop::Transparent : Backdrop::Dim, token);
        // Runs when the block is left, by an exception too, so the overlay doesn't stay behind.
        // The overlay is popped with an empty token, because the popup's own may be cancelled by
        // then.
        const Subscription end([this, overlay] {
            Forget(_overlays->PopOverlayAsync(overlay, {}), Log, {});
            _isConnecting = false;
        });
        co_await overlay->Ready();
        co_await _showPopup->ShowAsync<Accounts::AccountLinkController>(_facebook, token, ShowingBehaviour::Layer());
    }
    token.ThrowIfCancelled();
    // The account popup returns no result, so the profile tells whether there is a Facebook
    // picture now. If not, the popup stays editable.
    const auto facebookId = _profile->FacebookUserId();
    if (!facebookId) {
        co_return;
    }
    // Locked before the download, so that the player can't change his name or avatar while the
    // picture is loading.
    ApplyFacebookLock();
    auto avatar = co_await _facebookPictures->LoadAsync(*facebookId, FacebookAvatarMask::RoundedSquare, token);
    token.ThrowIfCancelled();
    if (avatar) {
        co_await View()->ChangeAvatarAsync(std::move(avatar), token);
    }
}

void EditUserProfilePopupViewController::ApplyFacebookLock() {
    // Set first, because ChangeAvatarAsync() checks it before it shows a loaded avatar, and cells
    // that are still to be made take their state from it.
    _hasFacebookProfile = true;
    View()->SetNickname(_profile->Nickname());
    View()->SetNicknameEditable(false);
    // Has to follow SetNickname(), which raises NicknameChanged: ValidateNickname() then sets the
    // button and the message, and both are overridden here.
    View()->SetSaveButtonInteractable(false);
    View()->SetValidationError("");
    for (const auto& button : _avatarButtons) {
        button->SetInteractable(false);
    }
    Select(_avatarButtons, UserProfileAvatarIds::FacebookConnectPlaceholder);
}

}  // namespace Kavo::Features::UserProfile
