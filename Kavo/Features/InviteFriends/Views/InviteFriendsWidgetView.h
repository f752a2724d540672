#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Slider.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Features::InviteFriends {

// A friend who has joined.
struct FriendData {
    std::string Name;
    Ref<const Picture> Avatar;
};

// Shows who has joined, and how they fill the player's tier.
class InviteFriendsTooltipView : public Component {
public:
    static constexpr double AnimationDurationSec = 1;

    // Only the first few friends have a place for their picture.
    void Init(int currentProgress, int totalProgress, const std::vector<FriendData>& friends);
    Task<> AnimateProgressToAsync(int newProgress, CancellationToken token);

private:
    void ShowProgress(float progress);

    Handle<Label> _text;
    Handle<Slider> _slider;
    Handle<Label> _sliderText;
    std::vector<Handle<Image>> _avatars;
    int _currentProgress = 0;
    int _totalProgress = 1;
    Tween _progressTween;

    BOOST_DESCRIBE_CLASS(InviteFriendsTooltipView, (Component), (), (), (_text, _slider, _sliderText, _avatars))
};

// The lobby's button for invitations.
class InviteFriendsWidgetView : public Component, public virtual IView {
public:
    Event<>& Clicked() { return _button->Clicked; }
    void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
    bool IsInSight() const { return Owner().IsActiveInHierarchy(); }
    Task<> ShowTooltipAsync(int currentProgress, int totalProgress, std::vector<FriendData> friends,
                            CancellationToken token);

private:
    Handle<Button> _button;
    Handle<TooltipView> _tooltipView;
    Handle<InviteFriendsTooltipView> _inviteFriendsTooltipView;

    BOOST_DESCRIBE_CLASS(InviteFriendsWidgetView, (Component), (), (),
                         (_button, _tooltipView, _inviteFriendsTooltipView))
};

}  // namespace Kavo::Features::InviteFriends
