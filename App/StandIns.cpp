#include "App/StandIns.h"

#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/Utility/IdleQueueRunner.h"
#include "Kavo/Features/RateUs/IRateUsService.h"
#include "Kavo/Features/Settings/ISupportService.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace App {

using namespace Kavo::Features::RateUs;
using namespace Kavo::Features::Settings;
using namespace Kavo::Features::TermsConsentGate;

static const ClassLogger Log("StandIns");

namespace {

class StandIn final : public Object,
                      public IDevDeepLinkService,
                      public ISupportService,
                      public IRateUsService,
                      public ITermsConsentGateService,
                      public IHardDeprecationHandler,
                      public IStateRestoreService {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
    Task<> OpenAsync(SupportContactArea contactArea, CancellationToken) override {
        Log->Info("Support was asked for, in " + std::string(Enums::Name(contactArea)));
        return ReadyTask();
    }
    Task<bool> TryShowAsync(CancellationToken) override { return ReadyTask(false); }
    Task<> ShowForcedAsync(CancellationToken) override { return ReadyTask(); }
    void ResetStateForDebug() override {}
    void SetDismissCooldownSecondsForDebug(std::int32_t) override {}
    bool DidConsent() const override { return true; }
    void GrantConsent() override {}
    Task<> BlockIfRequiredAsync(CancellationToken) override { return ReadyTask(); }
    Task<> RestoreAsync(CancellationToken) override { return ReadyTask(); }
    Task<> WaitForConfigsAsync(CancellationToken) override { return ReadyTask(); }
};

}  // namespace

Task<> GuestLogin::LogInAsync(CancellationToken token) {
    const auto users = _scope->Resolve<UserService::IUserServiceFacade>();
    const auto registered =
        co_await Settled(users->LoginAsync(Make<UserService::InstallationToken>(ClientTypeName), token));
    const auto user =
        co_await Settled(registered.IsCompleted() ? users->GetUserInfoAsync(token)
                                                  : FailedTask<UserService::UserResponse>(registered.Error()));
    if (user.IsCompleted()) {
        _user = Outcome(user).Value();
        Log->Info((Outcome(registered).Value() ? "A new player: " : "Player ") + _user.userId);
        _state = LoginState::LoggedIn;
        _stateChanged.Raise(LoginState::LoggingIn, _state);
        _loggedIn.Raise(LoginStatus::Success());
    } else if (user.IsFailed()) {
        Log->Warn("Nobody is logged in", user.Error());
    }
}

Task<LoginStatus> GuestLogin::WaitForLoginAsync(CancellationToken token) {
    return IsLoggedIn() ? ReadyTask(LoginStatus::Success()) : WaitForNext(_loggedIn, nullptr, std::move(token));
}

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

void StandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton)
        .As<ISupportService, IRateUsService, ITermsConsentGateService, IHardDeprecationHandler, IStateRestoreService>();
    builder.Register<GuestLogin>(Lifetime::Singleton).As<ILoginStateProvider, IUserDataProvider>();
    builder.RegisterFactory<Veltrano::Http::IHttpService>([](Resolver& scope) {
        return Veltrano::Http::HttpServiceBuilder(scope.Resolve<IClock>(), scope.Resolve<IDelays>()).Build();
    });
}

}  // namespace App
