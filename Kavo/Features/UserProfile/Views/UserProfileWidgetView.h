/*
 * Shows the avatar picture it is given and hands out the button's click event; loading pictures
 * and reacting to clicks are left to the controller.
 */
#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Kavo/Core/UI/IView.h"

namespace Kavo::Features::UserProfile {

// The player's face in the lobby.
class UserProfileWidgetView : public Component, public virtual IView {
public:
    Event<>& ClickedEvent() { return _button->Clicked; }
    void SetAvatar(Ref<const Picture> avatar) { _avatarImage->Sprite = std::move(avatar); }

private:
    Handle<Button> _button;
    Handle<Image> _avatarImage;

    BOOST_DESCRIBE_CLASS(UserProfileWidgetView, (Component), (), (), (_button, _avatarImage))
};

}  // namespace Kavo::Features::UserProfile
