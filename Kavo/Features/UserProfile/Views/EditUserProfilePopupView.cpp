/*
 * Turns the raw widget events of the profile popup into events of its own, and puts names,
 * pictures and errors on screen. OnCreated makes the subscriptions; after that, tab and save
 * clicks flow out as events, while the setters push state in. Panel changes made by code stay
 * silent, so they don't come back as a choice of the player.
 */
#include "Kavo/Features/UserProfile/Views/EditUserProfilePopupView.h"

#include "Kavo/Features/UserProfile/NickNameValidation.h"

namespace Kavo::Features::UserProfile {

COMPONENT(UserProfileAvatarButtonView);
COMPONENT(EditUserProfilePopupView);

void UserProfileAvatarButtonView::OnCreated() {
    Component::OnCreated();
    _clicked = _button->Clicked.Subscribe(this, &UserProfileAvatarButtonView::OnClicked);
}

void UserProfileAvatarButtonView::Setup(std::string avatarId, Ref<const Picture> sprite) {
    _avatarId = std::move(avatarId);
    _image->Sprite = std::move(sprite);
    // A button that is set up again must not keep the mark of its earlier avatar.
    SetSelected(false);
}

void UserProfileAvatarButtonView::SetSelected(bool isSelected) {
    for (const auto& indicator : _selectionIndicators) {
        indicator->SetActive(isSelected);
    }
}

void EditUserProfilePopupView::OnCreated() {
    BaseView::OnCreated();
    _nicknameInput->CharacterLimit = NickNameValidationUtils::MaxLength;
    using Self = EditUserProfilePopupView;
    _subscriptions.push_back(_saveButton->Clicked.Subscribe(this, &Self::OnSave));
    _subscriptions.push_back(_avatarsTab->ValueChanged.Subscribe(this, &Self::OnAvatarsTab));
    _subscriptions.push_back(_flagsTab->ValueChanged.Subscribe(this, &Self::OnFlagsTab));
}

void EditUserProfilePopupView::OnAvatarsTab(bool isOn) {
    // The toggle also reports going off; only the tab that goes on counts.
    if (isOn) {
        _avatarsTabSelected.Raise();
    }
}

void EditUserProfilePopupView::OnFlagsTab(bool isOn) {
    if (isOn) {
        _flagsTabSelected.Raise();
    }
}

void EditUserProfilePopupView::SetNicknameEditable(bool isEditable) {
    _nicknameInput->SetEnabled(isEditable);
    _editIcon->SetActive(isEditable);
}

void EditUserProfilePopupView::SetUserId(const std::string& userId) {
    _userIdText->Text = "ID: " + userId;
    _userIdText->Owner().SetActive(!userId.empty());
}

void EditUserProfilePopupView::SetValidationError(const std::string& message) {
    // The old text stays when the error ends, so a tooltip still on screen doesn't go blank.
    if (!message.empty()) {
        _validationText->Text = message;
    }
    // Setting "A", "A", "", "A" shows the tooltip twice: the repeat equals the last message, and
    // the empty one resets it.
    if (std::exchange(_lastValidationError, message) != message && !message.empty()) {
        Forget(_validationTooltip->ShowAndWaitUntilHiddenAsync(LifetimeToken()));
    }
}

// Shrinks the container to 0.4 in 0.1 seconds, swaps the picture while it is small, and grows it
// back. The growth isn't awaited, so the task ends as soon as it starts. When the token is
// cancelled during the shrinking, the old picture stays.
Task<> EditUserProfilePopupView::ChangeAvatarAsync(Ref<const Picture> avatar, CancellationToken token) {
    constexpr float small = 0.4f;
    constexpr double seconds = 0.1;
    co_await Tween::Scale(_avatarContainer, small, seconds).Eased(Ease::InBack).DoneQuietly(token);
    if (!token.IsCancelled()) {
        _avatarImage->Sprite = std::move(avatar);
        Tween::Scale(_avatarContainer, 1, seconds).Eased(Ease::OutBack);
    }
}

void EditUserProfilePopupView::ShowPanel(bool areAvatars) {
    _avatarsPanel->SetActive(areAvatars);
    _flagsPanel->SetActive(!areAvatars);
    _avatarsTab->SetIsOnWithoutNotify(areAvatars);
    _flagsTab->SetIsOnWithoutNotify(!areAvatars);
}

}  // namespace Kavo::Features::UserProfile
