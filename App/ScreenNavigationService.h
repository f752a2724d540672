#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"

namespace App {

// Shows the screens, one at a time.
class IScreenHost {
public:
    virtual ~IScreenHost() = default;
    virtual void ShowLobby(LobbyScreenNavigationArgs args) = 0;
    virtual void ShowRoom(RoomScreenNavigationArgs args) = 0;
};

// Takes the player where the events of the app say, behind a transition if they ask for one.
class ScreenNavigationService final : public Object {
public:
    ScreenNavigationService(Ref<IEventBus> events, Ref<IAnimationMediator> animations)
        : _events(std::move(events)), _animations(std::move(animations)) {}

    // `host` has to live until Stop().
    void Start(IScreenHost* host);
    void Stop();

private:
    void OnNavigation(const ScreenNavigationEvent& event);
    Task<> NavigateAsync(ScreenNavigationEvent event, CancellationToken token);

    Ref<IEventBus> _events;
    Ref<IAnimationMediator> _animations;
    IScreenHost* _host = nullptr;
    CancellationSource _lifetime;
    Subscription _navigation;
};

}  // namespace App
