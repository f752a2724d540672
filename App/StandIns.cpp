#include "App/StandIns.h"

#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Core/Utility/IdleQueueRunner.h"
#include "Kavo/Features/Settings/ISupportService.h"

namespace App {

using namespace Kavo::Features::Settings;

static const ClassLogger Log("StandIns");

namespace {

class StandIn final : public Object,
                      public IDevDeepLinkService,
                      public IAppLoadingTechAnalyticsReporter,
                      public IUiAnalyticsTracker,
                      public ISupportService,
                      public IFtueProgressService,
                      public IDeletedAccountHandler,
                      public IHardDeprecationHandler,
                      public IStateRestoreService,
                      public IFeaturesManager,
                      public IRoomDataInitializer {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
    void Begin() override {}
    void TrackImpression(const std::string&, std::optional<std::string>) override {}
    void TrackAction(const std::string&, const std::string&) override {}
    Task<> OpenAsync(SupportContactArea contactArea, CancellationToken) override {
        Log->Info("Support was asked for, in " + std::string(Enums::Name(contactArea)));
        return ReadyTask();
    }
    // The welcome round needs rounds.
    bool IsStepCompleted(std::string_view stepKey) const override { return stepKey == "round_ftue_welcome_completed"; }
    bool IsAccountDeleted() const override { return false; }
    Task<> BlockIfRequiredAsync(CancellationToken) override { return ReadyTask(); }
    Task<> RestoreAsync(CancellationToken) override { return ReadyTask(); }
    Task<> WaitForConfigsAsync(CancellationToken) override { return ReadyTask(); }
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    Task<> InitAsync(CancellationToken) override { return ReadyTask(); }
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

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

void StandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton)
        .As<IAppLoadingTechAnalyticsReporter, IUiAnalyticsTracker, ISupportService, IFtueProgressService,
            IDeletedAccountHandler, IHardDeprecationHandler, IStateRestoreService, IFeaturesManager,
            IRoomDataInitializer>();
    builder.Register<AppIdleState>(Lifetime::Singleton).As<IAppIdleState>();
}

}  // namespace App
