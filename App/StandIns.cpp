#include "App/StandIns.h"

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/Analytics/UiAnalyticsTracker.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/Utility/IdleQueueRunner.h"
#include "Kavo/Features/RateUs/IRateUsService.h"
#include "Kavo/Features/Settings/ISupportService.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"
#include "Libraries/UserService/Authenticators.h"

namespace App {

using namespace Kavo::Features::RateUs;
using namespace Kavo::Features::Settings;
using namespace Kavo::Features::TermsConsentGate;

static const ClassLogger Log("StandIns");

namespace {

class StandIn final : public Object,
                      public IDevDeepLinkService,
                      public ITechAnalyticsSender,
                      public IFeatureRoomProgressProvider,
                      public ISupportService,
                      public IRateUsService,
                      public ITermsConsentGateService,
                      public IDeletedAccountHandler,
                      public IHardDeprecationHandler,
                      public IStateRestoreService,
                      public IFeaturesManager,
                      public IRoomDataInitializer {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
    void SendEvent(std::string, Ref<AnalyticsEventData>) override {}
    Task<> SendEventImmediatelyAsync(std::string, Ref<AnalyticsEventData>) override { return ReadyTask(); }
    int CurrentRoomNumber() const override { return 1; }
    Event<>& RoomChanged() override { return _roomChanged; }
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
    bool IsAccountDeleted() const override { return false; }
    void Start() override {}
    Task<> BlockIfRequiredAsync(CancellationToken) override { return ReadyTask(); }
    Task<> RestoreAsync(CancellationToken) override { return ReadyTask(); }
    Task<> WaitForConfigsAsync(CancellationToken) override { return ReadyTask(); }
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    Task<> InitAsync(CancellationToken) override { return ReadyTask(); }

private:
    Event<> _roomChanged;
};

// Idle in the lobby while nothing is shown over it.
class AppIdleState final : public Object, public IAppIdleState {
public:
    AppIdleState(Ref<IPresentationChain> chain, Ref<ScreenStateHolder> screens)
        : _chain(std::move(chain)), _screens(std::move(screens)) {}

    bool IsIdle() const override {
        return _screens->CurrentScreen() == Core::Screen::Lobby && !_chain->HasPresentations();
    }
    Event<>& Idled() override { return _idled; }
    void Created() override { _changed = _chain->Changed().Subscribe(this, &AppIdleState::OnChanged); }

private:
    void OnChanged() {
        if (IsIdle()) {
            _idled.Raise();
        }
    }

    Ref<IPresentationChain> _chain;
    Ref<ScreenStateHolder> _screens;
    Event<> _idled;
    Subscription _changed;
};

}  // namespace

static Task<std::string> LogInAsync(Ref<UserService::IUserServiceFacade> users, CancellationToken token) {
    const bool isNew = co_await users->LoginAsync(Make<UserService::InstallationToken>(ClientTypeName), token);
    const auto user = co_await users->GetUserInfoAsync(token);
    co_return (isNew ? "A new player: " : "Player ") + user.userId;
}

Task<> LogInAsGuestAsync(Ref<UserService::IUserServiceFacade> users, CancellationToken token) {
    auto player = co_await Settled(LogInAsync(std::move(users), std::move(token)));
    if (player.IsCompleted()) {
        Log->Info(player.Value());
    } else if (player.IsFailed()) {
        Log->Warn("Nobody is logged in", player.Error());
    }
}

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

void StandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton)
        .As<IAnalyticsSender, ITechAnalyticsSender, IFeatureRoomProgressProvider, ISupportService, IRateUsService,
            ITermsConsentGateService, IDeletedAccountHandler, IHardDeprecationHandler, IStateRestoreService,
            IFeaturesManager, IRoomDataInitializer>();
    builder.Register<UiAnalyticsTracker>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
    builder.Register<ModuleLoadTechAnalyticsReporter>(Lifetime::Singleton).As<IModuleLoadTechAnalyticsReporter>();
    builder.Register<AppIdleState>(Lifetime::Singleton).As<IAppIdleState>();
}

}  // namespace App
