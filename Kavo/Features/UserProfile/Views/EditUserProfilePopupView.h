/*
 * Describes the popup where the player edits the name, avatar and flag. Callers work through the
 * interface: they listen to its events and push state back with its setters, while the concrete
 * view holds the scene handles. The choice buttons are separate components, each with its own id.
 * A click on save or on a choice only raises an event; pictures, errors and selection marks change
 * when a setter is called.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/TextInput.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Features::UserProfile {

// A button that chooses an avatar or a flag.
class UserProfileAvatarButtonView : public Component {
public:
    // Raised with the id of the avatar or flag.
    Event<std::string> Clicked;

    // Also clears the selection, so SetSelected(true) has to come after it.
    void Setup(std::string avatarId, Ref<const Picture> sprite);
    const std::string& AvatarId() const { return _avatarId; }
    void SetSelected(bool isSelected);
    // Only the alpha changes: the object stays active, and whether it takes clicks is left to
    // SetInteractable.
    void SetVisible(bool isVisible) { _canvasGroup->Alpha = isVisible ? 1 : 0; }
    void SetInteractable(bool isInteractable) { _button->Interactable = isInteractable; }

    void OnCreated() override;

private:
    // The id is read at the click, so a later Setup changes what is raised.
    void OnClicked() { Clicked.Raise(_avatarId); }

    Handle<Button> _button;
    Handle<Image> _image;
    std::vector<Handle<SceneObject>> _selectionIndicators;
    Handle<CanvasGroup> _canvasGroup;
    std::string _avatarId;
    Subscription _clicked;

    // Lists the handles that no method here assigns; the id and the subscription are set in code
    // and left out. A renamed handle has to be renamed here too, or the class doesn't compile.
    BOOST_DESCRIBE_CLASS(UserProfileAvatarButtonView, (Component), (), (),
                         (_button, _image, _selectionIndicators, _canvasGroup))
};

// The virtual base lets a class that also inherits IBaseView virtually from elsewhere hold just
// one copy of it.
class IEditUserProfilePopupView : public virtual IBaseView {
public:
    // Raised with the name as it is in the input.
    virtual Event<std::string>& SaveClicked() = 0;
    virtual Event<>& CloseClicked() = 0;
    virtual Event<>& CopyIdClicked() = 0;
    // Raised when the name in the input changes, also by code.
    virtual Event<std::string>& NicknameChanged() = 0;
    // Raised when the player selects the tab, not when code does.
    virtual Event<>& AvatarsTabSelected() = 0;
    virtual Event<>& FlagsTabSelected() = 0;
    virtual Handle<SceneObject> AvatarGridContainer() const = 0;
    virtual Handle<SceneObject> FlagGridContainer() const = 0;

    virtual void SetNickname(const std::string& nickname) = 0;
    // When the name can't be edited, the edit icon is hidden too.
    virtual void SetNicknameEditable(bool isEditable) = 0;
    // An empty id is hidden.
    virtual void SetUserId(const std::string& userId) = 0;
    // Each new message pops up once; an empty one ends the error.
    virtual void SetValidationError(const std::string& message) = 0;
    virtual void SetSaveButtonInteractable(bool isInteractable) = 0;
    // Swaps the picture at once; ChangeAvatarAsync does it with an animation.
    virtual void SetPopupAvatar(Ref<const Picture> avatar) = 0;
    virtual Task<> ChangeAvatarAsync(Ref<const Picture> avatar, CancellationToken token) = 0;
    virtual void SetPopupFlag(Ref<const Picture> flag) = 0;
    virtual void ShowAvatarsPanel() = 0;
    virtual void ShowFlagsPanel() = 0;
};

class EditUserProfilePopupView : public BaseView, public IEditUserProfilePopupView {
public:
    // The view has its own event here because the button's click carries no name; OnSave adds it.
    Event<std::string>& SaveClicked() override { return _saveClicked; }
    // The button's own event is handed out, so the handle has to be bound before anyone
    // subscribes.
    Event<>& CloseClicked() override { return _closeButton->Clicked; }
    Event<>& CopyIdClicked() override { return _copyIdButton->Clicked; }
    Event<std::string>& NicknameChanged() override { return _nicknameInput->Changed; }
    Event<>& AvatarsTabSelected() override { return _avatarsTabSelected; }
    Event<>& FlagsTabSelected() override { return _flagsTabSelected; }
    Handle<SceneObject> AvatarGridContainer() const override { return _avatarGridContainer; }
    Handle<SceneObject> FlagGridContainer() const override { return _flagGridContainer; }

    void SetNickname(const std::string& nickname) override { _nicknameInput->SetText(nickname); }
    void SetNicknameEditable(bool isEditable) override;
    void SetUserId(const std::string& userId) override;
    void SetValidationError(const std::string& message) override;
    void SetSaveButtonInteractable(bool isInteractable) override { _saveButton->Interactable = isInteractable; }
    void SetPopupAvatar(Ref<const Picture> avatar) override { _avatarImage->Sprite = std::move(avatar); }
    Task<> ChangeAvatarAsync(Ref<const Picture> avatar, CancellationToken token) override;
    void SetPopupFlag(Ref<const Picture> flag) override { _flagImage->Sprite = std::move(flag); }
    // Sets both panels and both toggles together, so exactly one tab is on afterwards.
    void ShowAvatarsPanel() override { ShowPanel(true); }
    void ShowFlagsPanel() override { ShowPanel(false); }

    void OnCreated() override;

private:
    // Passes the name on as it is at the click, without trimming or checking it.
    void OnSave() { _saveClicked.Raise(_nicknameInput->Text()); }
    void OnAvatarsTab(bool isOn);
    void OnFlagsTab(bool isOn);
    void ShowPanel(bool areAvatars);

    Handle<Button> _closeButton;
    Handle<Button> _saveButton;
    Handle<Button> _copyIdButton;
    Handle<TextInput> _nicknameInput;
    Handle<SceneObject> _avatarGridContainer;
    Handle<SceneObject> _flagGridContainer;
    Handle<SceneObject> _avatarsPanel;
    Handle<SceneObject> _flagsPanel;
    Handle<StatefulToggle> _avatarsTab;
    Handle<StatefulToggle> _flagsTab;
    Handle<Label> _userIdText;
    Handle<TooltipView> _validationTooltip;
    Handle<Label> _validationText;
    Handle<Image> _avatarImage;
    // ChangeAvatarAsync scales this container, while the picture itself is set on _avatarImage.
    Handle<RectTransform> _avatarContainer;
    Handle<Image> _flagImage;
    Handle<SceneObject> _editIcon;
    // The message last set, empty when there is no error. It decides whether a message is new and
    // pops up.
    std::string _lastValidationError;
    Event<std::string> _saveClicked;
    Event<> _avatarsTabSelected;
    Event<> _flagsTabSelected;
    // Holds the save and tab subscriptions made in OnCreated; the close and copy events go to
    // callers directly.
    std::vector<Subscription> _subscriptions;

    // Only handles are listed; the last error, the events and the subscriptions begin empty and
    // are filled by code.
    BOOST_DESCRIBE_CLASS(EditUserProfilePopupView, (BaseView), (), (),
                         (_closeButton, _saveButton, _copyIdButton, _nicknameInput, _avatarGridContainer,
                          _flagGridContainer, _avatarsPanel, _flagsPanel, _avatarsTab, _flagsTab, _userIdText,
                          _validationTooltip, _validationText, _avatarImage, _avatarContainer, _flagImage, _editIcon))
};

}  // namespace Kavo::Features::UserProfile
