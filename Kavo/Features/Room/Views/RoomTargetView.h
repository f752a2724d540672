/*
 * Shows the room's target and the play button, both of which can be the goal of flying items. The
 * name, progress and icon are pushed in through IRoomTargetView. The flight takes SkuAnchor as its
 * goal, and the two animation hooks both end in Bounce. The play button holds a RoomTargetView and
 * passes its own bounce on to it.
 */
#pragma once

#include "Engine/UI/Image.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Core/UI/Reactions/A2bReactionAnimatorBase.h"
#include "Kavo/Core/Vibration/HapticComponents.h"
#include "Kavo/Features/Lobby/Ftue/IFtueButtonView.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Features::Room {

class IRoomTargetView : public virtual IView {
public:
    virtual void UpdateRoomName(const std::string& roomName) = 0;
    virtual void UpdateRoomProgress(int currentProgress, int totalProgress) = 0;
    virtual void UpdateRoomProgressIcon(Ref<const Picture> icon) = 0;
};

// The room's name, and how far the player has come there. The room's points fly to its icon. In a view that is loaded
// with its view controllers, a RoomTargetViewController keeps it up to date.
class RoomTargetView : public Component, public IRoomTargetView, public SkuSystem::IFlyingSkuTargetWidgetView {
public:
    void UpdateRoomName(const std::string& roomName) override { _roomNameText->Text = _roomNamePrefix + roomName; }
    void UpdateRoomProgress(int currentProgress, int totalProgress) override {
        _progressView->UpdateProgress(currentProgress, totalProgress);
    }
    void UpdateRoomProgressIcon(Ref<const Picture> icon) override { _targetIcon->Sprite = std::move(icon); }

    // The anchor is the icon's own transform, so it stays right when UpdateRoomProgressIcon swaps
    // the picture.
    Handle<RectTransform> SkuAnchor() const override { return &_targetIcon->OwnTransform(); }
    void Bounce() override;
    // A single item and the end of them all get the same reaction.
    void PlayItemReceivedReactAnimation() override { Bounce(); }
    void PlayAllItemsCompletedAnimation() override { Bounce(); }

private:
    Handle<Label> _roomNameText;
    std::string _roomNamePrefix;
    Handle<ProgressView> _progressView;
    Handle<Image> _targetIcon;
    Handle<A2bReactionAnimatorBase> _reactionAnimator;

    // Makes the private fields known by name to code that walks a class through Boost.Describe. A
    // new field has to be added to the list, or that code won't see it.
    BOOST_DESCRIBE_CLASS(RoomTargetView, (Component), (), (),
                         (_roomNameText, _roomNamePrefix, _progressView, _targetIcon, _reactionAnimator))
};

// The lobby's button for the next round.
class PlayButtonView : public Component, public Lobby::IFtueButtonView, public SkuSystem::IFlyingSkuTargetWidgetView {
public:
    Handle<RectTransform> ButtonTransform() const override { return &_button->OwnTransform(); }
    Handle<RectTransform> PointerTransform() const override { return _pointerAnchor; }
    Event<>& ClickedEvent() override { return _button->Clicked; }
    Handle<ITooltipView> Tooltip() const override { return _tooltip; }
    Handle<Room::RoomTargetView> RoomTarget() const { return _roomTarget; }

    // Items fly to the button here, not to the icon of the room target it holds.
    Handle<RectTransform> SkuAnchor() const override { return ButtonTransform(); }
    // Needs both _roomTarget and _haptic to be set, as it calls them unchecked.
    void Bounce() override;
    void PlayItemReceivedReactAnimation() override { Bounce(); }
    void PlayAllItemsCompletedAnimation() override { Bounce(); }

private:
    Handle<RoomTargetView> _roomTarget;
    Handle<Button> _button;
    Handle<RectTransform> _pointerAnchor;
    Handle<TooltipView> _tooltip;
    Handle<HapticTriggerComponent> _haptic;

    BOOST_DESCRIBE_CLASS(PlayButtonView, (Component), (), (), (_roomTarget, _button, _pointerAnchor, _tooltip, _haptic))
};

}  // namespace Kavo::Features::Room
