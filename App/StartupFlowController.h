#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/FeatureManager/IFeaturesManager.h"
#include "Kavo/Core/Login/IDeletedAccountHandler.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UserState/StateRestoreService.h"
#include "Kavo/Features/Dev/DeepLinks/IDevDeepLinkService.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/HardDeprecation/HardDeprecationHandler.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomDataInitializer.h"

namespace App {

using namespace Kavo::Features;

// Brings the player to the first screen, once this version may run, the terms are accepted, and the player's data is
// restored and loaded. A new player begins with the welcome round, everybody else in the lobby.
class StartupFlowController final : public ControllerWithResultBase<> {
public:
    StartupFlowController(Ref<Dev::IDevDeepLinkService> links, Ref<Ftue::IFtueProgressService> progress,
                          Ref<IDeletedAccountHandler> deletedAccount,
                          Ref<HardDeprecation::IHardDeprecationHandler> hardDeprecation,
                          Ref<IAnimationMediator> animations, Ref<IEventBus> events,
                          Ref<IStateRestoreService> stateRestore, Ref<Room::IRoomProgressService> rooms)
        : _links(std::move(links)),
          _progress(std::move(progress)),
          _deletedAccount(std::move(deletedAccount)),
          _hardDeprecation(std::move(hardDeprecation)),
          _animations(std::move(animations)),
          _events(std::move(events)),
          _stateRestore(std::move(stateRestore)),
          _rooms(std::move(rooms)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    bool IsWelcomeRoundPending() const;

    Ref<Dev::IDevDeepLinkService> _links;
    Ref<Ftue::IFtueProgressService> _progress;
    Ref<IDeletedAccountHandler> _deletedAccount;
    Ref<HardDeprecation::IHardDeprecationHandler> _hardDeprecation;
    Ref<IAnimationMediator> _animations;
    Ref<IEventBus> _events;
    Ref<IStateRestoreService> _stateRestore;
    Ref<Room::IRoomProgressService> _rooms;
};

// Restores the player's state, on a new device from the server.
class StateRestoreController final : public ControllerWithResultBase<> {
public:
    explicit StateRestoreController(Ref<IStateRestoreService> stateRestore) : _stateRestore(std::move(stateRestore)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<IStateRestoreService> _stateRestore;
};

// Loads the features, then the rooms.
class AppDataInitializeController final : public ControllerWithResultBase<> {
public:
    AppDataInitializeController(Ref<IFeaturesManager> features, Ref<Room::IRoomDataInitializer> rooms)
        : _features(std::move(features)), _rooms(std::move(rooms)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<IFeaturesManager> _features;
    Ref<Room::IRoomDataInitializer> _rooms;
};

}  // namespace App
