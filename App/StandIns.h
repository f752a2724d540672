#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/RoomDataInitializer.h"
#include "Libraries/UserService/IUserServiceFacade.h"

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

// Everybody has the welcome round behind him, as there is none yet to teach. All other steps are what they are.
class WelcomeRoundStandIn final : public Object, public Ftue::IFtueProgressService {
public:
    explicit WelcomeRoundStandIn(Ref<IFtueProgressService> progress) : _progress(std::move(progress)) {}

    Event<>& ProgressUpdated() override { return _progress->ProgressUpdated(); }
    bool IsStepCompleted(std::string_view stepKey) const override {
        return stepKey == Ftue::FtueStepKey::RoundFtueWelcomeCompleted || _progress->IsStepCompleted(stepKey);
    }
    void CompleteStep(const std::string& stepKey) override { _progress->CompleteStep(stepKey); }
    void ResetStep(const std::string& stepKey) override { _progress->ResetStep(stepKey); }
    void ResetAll() override { _progress->ResetAll(); }

private:
    Ref<IFtueProgressService> _progress;
};

struct DevDeepLinkInstaller {
    void Install(ContainerBuilder& builder);
};

struct StandInsInstaller {
    void Install(ContainerBuilder& builder);
};

// Logs in once, and the log tells who plays. The game goes on without a login, too.
class GuestLogin final : public Object, public ILoginStateProvider, public IUserDataProvider {
public:
    explicit GuestLogin(Ref<Resolver> scope) : _scope(std::move(scope)) {}
    Task<> LogInAsync(CancellationToken token);

    Event<LoginState, LoginState>& StateChanged() override { return _stateChanged; }
    Event<LoginStatus>& LoggedIn() override { return _loggedIn; }
    Event<LoginStatus>& LoginFailed() override { return _loginFailed; }
    Event<LoginStatus>& AuthorizationFailed() override { return _loginFailed; }
    LoginState State() const override { return _state; }
    Task<LoginStatus> WaitForLoginAsync(CancellationToken token) override;

    std::string UserId() const override { return _user.userId; }
    std::string SessionId() const override { return _user.sessionId; }
    std::string UserReferenceId() const override { return {}; }
    std::string SessionToken() const override { return {}; }
    bool IsAccountDeleted() const override { return false; }
    void SetIsAccountDeleted(bool) override {}

private:
    const Ref<Resolver> _scope;
    UserService::UserResponse _user;
    LoginState _state = LoginState::LoggingIn;
    Event<LoginState, LoginState> _stateChanged;
    Event<LoginStatus> _loggedIn;
    Event<LoginStatus> _loginFailed;
};

class CompletedController : public ControllerWithResultBase<> {
    void OnStart() override {
        ControllerWithResultBase::OnStart();
        Complete();
    }
};
class PendingRestoreController final : public CompletedController {};
class TermsConsentGateController final : public CompletedController {};

}  // namespace App
