#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Image.h"
#include "Kavo/Core/UI/Graphics/SaturationGroup.h"

namespace Kavo::Features::Friends {

enum class RowButton : std::uint8_t { Add, Accept, Reject, CancelRequest, Dots, Delete };
BOOST_DESCRIBE_ENUM(RowButton, Add, Accept, Reject, CancelRequest, Dots, Delete)

// A player in the friends list, with what can be done with him. To delete him, the player taps the dots first, and then
// the button that replaces them. The dots come back after a while, or with the next press elsewhere.
class FriendItemView : public Component {
public:
    // Raised for every button but the dots.
    Event<FriendItemView*, RowButton> Clicked;

    void SetName(const std::string& name);
    void SetLevel(int level) { _levelText->Bind("Friends", "friends.level", level); }
    void SetAvatar(Ref<const Picture> avatar) { _avatarImage->Sprite = std::move(avatar); }
    void SetCountry(Ref<const Picture> flag) { _countryImage->Sprite = std::move(flag); }
    void SetOnline(bool isOnline);
    // Shows or hides the content; the row keeps its place in the list.
    void Show() { SetContentVisible(true); }
    void Hide() { SetContentVisible(false); }

    void ShowAddButton() { SetButtons({RowButton::Add}); }
    void ShowInviteButtons() { SetButtons({RowButton::Accept, RowButton::Reject}); }
    void ShowPending() { SetButtons({RowButton::CancelRequest}); }
    void ShowDotsButton() { SetButtons({RowButton::Dots}); }
    void SetInteractable(bool isInteractable);
    Task<> SwipeAwayAsync(CancellationToken token);

    void OnCreated() override;
    void OnDisabled() override;

private:
    // The buttons in the order of RowButton. Each has a parent object of its own, which is switched and scaled.
    std::array<Handle<Button>, 6> Buttons() const;
    SceneObject& GroupOf(RowButton button) const;
    void SetButtons(std::initializer_list<RowButton> shown);
    void SetContentVisible(bool isVisible);
    void OnClicked(RowButton button);
    void ShowDeleteButton();
    void StartHidingDelete();
    void StopHidingDelete();
    Task<> HideDeleteButtonAsync(CancellationToken token);
    Task<> SwapInAsync(RowButton button, float from, float to, Ease ease, CancellationToken token);

    Handle<Label> _nameText;
    Handle<LocalizedLabel> _levelText;
    Handle<Image> _avatarImage;
    Handle<Image> _countryImage;
    Handle<SceneObject> _onlineIndicator;
    Handle<SceneObject> _offlineIndicator;
    Handle<CanvasGroup> _contentGroup;
    Handle<SaturationGroup> _saturationGroup;
    Handle<Button> _addButton;
    Handle<Button> _acceptButton;
    Handle<Button> _rejectButton;
    Handle<Button> _cancelRequestButton;
    Handle<Button> _dotsButton;
    Handle<Button> _deleteButton;
    float _pendingSaturation = 0.25f;
    float _deleteVisibleSeconds = 3;
    float _buttonSwapDuration = 0.2f;
    std::vector<Subscription> _clicks;
    std::optional<CancellationSource> _hidingDelete;
    Tween _swap;
    Tween _swipe;

    BOOST_DESCRIBE_CLASS(FriendItemView, (Component), (), (),
                         (_nameText, _levelText, _avatarImage, _countryImage, _onlineIndicator, _offlineIndicator,
                          _contentGroup, _saturationGroup, _addButton, _acceptButton, _rejectButton,
                          _cancelRequestButton, _dotsButton, _deleteButton, _pendingSaturation, _deleteVisibleSeconds,
                          _buttonSwapDuration))
};

}  // namespace Kavo::Features::Friends
