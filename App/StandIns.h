#pragma once

#include "Kavo/Core/Login/IDeletedAccountHandler.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"

// What the start of the game needs from subsystems that are not there yet, each behind the interface that it will have:
// here it is over at once. When a subsystem comes, its part of this file goes.
namespace App {

class IDevDeepLinkService {
public:
    virtual ~IDevDeepLinkService() = default;
    virtual Task<> ExecuteBeforeAppStartAsync(CancellationToken token) = 0;
    virtual void StartListening() = 0;
    virtual Task<> OnAppScopeInitializedAsync(CancellationToken token) = 0;
};

class IFtueProgressService {
public:
    virtual ~IFtueProgressService() = default;
    virtual bool IsStepCompleted(std::string_view stepKey) const = 0;
};

class IHardDeprecationHandler {
public:
    virtual ~IHardDeprecationHandler() = default;
    // Never ends for a version that is no longer supported.
    virtual Task<> BlockIfRequiredAsync(CancellationToken token) = 0;
};

class IStateRestoreService {
public:
    virtual ~IStateRestoreService() = default;
    virtual Task<> RestoreAsync(CancellationToken token) = 0;
    virtual Task<> WaitForConfigsAsync(CancellationToken token) = 0;
};

class IFeaturesManager {
public:
    virtual ~IFeaturesManager() = default;
    virtual Task<> InitializeAsync(CancellationToken token) = 0;
};

class IRoomDataInitializer {
public:
    virtual ~IRoomDataInitializer() = default;
    virtual Task<> InitAsync(CancellationToken token) = 0;
};

struct DevDeepLinkInstaller {
    void Install(ContainerBuilder& builder);
};

struct StandInsInstaller {
    void Install(ContainerBuilder& builder);
};

class CompletedController : public ControllerWithResultBase<> {
    void OnStart() override {
        ControllerWithResultBase::OnStart();
        Complete();
    }
};
class PendingRestoreController final : public CompletedController {};
class TermsConsentGateController final : public CompletedController {};

// There are no rounds yet: whoever comes here is sent back to the lobby.
class BingoScopeController final : public ControllerWithResultBase<RoomScreenNavigationArgs> {
    void OnStart() override {
        ControllerWithResultBase::OnStart();
        Fail(std::make_exception_ptr(NotSupportedError("There are no rounds yet.")));
    }
};

}  // namespace App
