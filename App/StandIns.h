#pragma once

#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/RoomDataInitializer.h"

// What the start of the game needs from subsystems that are not there yet, each behind the interface that it will have:
// here it is over at once. When a subsystem comes, its part of this file goes.
namespace App {

using namespace Kavo::Features;
using Kavo::Features::Room::IRoomDataInitializer;

class IDevDeepLinkService {
public:
    virtual ~IDevDeepLinkService() = default;
    virtual Task<> ExecuteBeforeAppStartAsync(CancellationToken token) = 0;
    virtual void StartListening() = 0;
    virtual Task<> OnAppScopeInitializedAsync(CancellationToken token) = 0;
};

struct DevDeepLinkInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
