/*
 * Sets up the window and builds the container that the whole app runs in. Created loads the root
 * scene, registers the services and builds the scope, whereupon the entry point prepares storage
 * and links and launches the controllers. Dispose ends the scope again. If the start fails, the
 * error is reported and the program quits.
 */
#include "App/RootLifetimeScope.h"

#include "App/GameRootController.h"
#include "Engine/Assets/Template.h"
#include "Engine/Host/Device.h"
#include "Engine/Host/Window.h"
#include "Kavo/Bingo/Modules/Core/Round/Cheats/RoundDaubCheats.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/Analytics/EventStreamInstaller.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/Attribution/LaunchLinkClient.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/Controllers/ControllerFactory.h"
#include "Kavo/Core/CrashReporting/KavoCrashReportOptionsConfiguration.h"
#include "Kavo/Core/Logging/LoggingInstaller.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/SecureStorage/SecureStorageInstaller.h"
#include "Kavo/Core/UI/SceneInstaller.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/A2BAnimation/Examples/SimpleA2BExample.h"
#include "Kavo/Features/Accounts/AccountsFeatureInstaller.h"
#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkService.h"
#include "Libraries/SecureStorage/CryptoService.h"

namespace App {

using namespace Kavo::Features;

namespace {

// Starts the tree of controllers when the root scope is built. The tree ends with the scope.
class StartEntrypoint final : public Object, public IStartable {
public:
    explicit StartEntrypoint(Ref<Resolver> scope) : _scope(std::move(scope)) {}

    // The order counts: storage is ready before the link service is resolved, and links that must
    // run before the app are done before listening begins and controllers exist. The token is
    // checked after each wait, as the scope may have ended meanwhile and no tree should start
    // then.
    Task<> StartAsync(CancellationToken token) override {
        co_await AppStorage::InitializeAsync();
        token.ThrowIfCancelled();
        auto links = _scope->Resolve<Dev::IDevDeepLinkService>();
        co_await links->ExecuteBeforeAppStartAsync(token);
        token.ThrowIfCancelled();
        links->StartListening();
        // Kept in a member, so that the root controller lives on after this method has returned.
        _root = _scope->Create<GameRootController>();
        _root->LaunchTree(token);
    }

private:
    Ref<Resolver> _scope;
    Ref<RootController> _root;
};

}  // namespace

void RootLifetimeScope::Created() {
    auto& window = Window::Current();
    window.BackLeavesApp = true;
    window.TargetFrameRate = 60;
    // Called by hand, so that the screen stays on from the start and not only after the first
    // change of focus.
    OnFocusChanged(true);
    _focusChanged = window.FocusChanged.Subscribe(this, &RootLifetimeScope::OnFocusChanged);

    // The scene has to exist before the registrations, which take a reference to it.
    auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    ContainerBuilder builder;
    Install(builder, *scene);
    _scope = builder.Build();
}

// Unsubscribes first, so that no change of focus arrives during the teardown. The scope is null if
// Created hasn't got as far as building it.
void RootLifetimeScope::Dispose() {
    _focusChanged.Reset();
    if (_scope) {
        _scope->Dispose();
    }
}

// Holds the registrations that need nothing but the scene. Those that depend on the device, the
// server's address or the developer tools are added by RootLifetimeScope::Install.
void RootInstaller::Install(ContainerBuilder& builder) const {
    builder.Install(SceneInstaller{Scene});
    builder.Install<AudioSettingsInstaller>();
    builder.Install<A2BAnimationInstaller>();
    builder.Install<LoggingInstaller>();
    // Scoped, unlike the monitor below, so that a child scope gets a factory of its own.
    builder.Register<ControllerFactory>(Lifetime::Scoped).As<IControllerFactory>();
    builder.Register<ApplicationStateMonitor>(Lifetime::Singleton)
        .As<IApplicationStateMonitor, IAsyncApplicationStateMonitor>();
}

void RootLifetimeScope::Install(ContainerBuilder& builder, const SceneObject& scene) const {
    builder.Install(RootInstaller{scene});
    // Each installation makes a key of its own, unless a deployment brings the file.
    builder.Install(SecureStorageInstaller{SecureStorage::KeyTextIn(Device().DataFolder() / "secure-storage.key")});

    builder.RegisterInstance(Make<ServerConfig>(_serverUrl)).As<IServerConfig>();
    builder.Register<EventStreamTurn>(Lifetime::Singleton);
    // Registered here, so that the shipped rounds don't begin anew when the app restarts.
    builder.Register<Kavo::Bingo::Round::LocalRoundSelector>(Lifetime::Singleton);
    // The options are filled in before they are moved into the recorder, which is made right here
    // and so exists before the container is built.
    CrashReportOptions crashReports;
    KavoCrashReportOptionsConfiguration{Device().ApplicationId(), Device().Version()}.Configure(crashReports);
    builder.RegisterInstance(std::make_shared<CrashReportRecorder>(std::move(crashReports))).As<ICrashReportClient>();
    builder.Register<LaunchLinkClient>(Lifetime::Singleton).As<IAttributionClient, IInitializable>();
    builder.Register<StartEntrypoint>(Lifetime::Singleton).As<IStartable>();
    builder.Install<Dev::DevDeepLinkInstaller>();
    builder.Install(Accounts::AccountPlatformsInstaller{_playGamesPlayer});
    // Without commands nothing is registered, so whoever asks for them must cope with their
    // absence.
    if (_commands) {
        builder.RegisterInstance(_commands);
    }
    // PanelAndBuild passes this check as well as the next, so it gets the tools, the cheat
    // switches and the example. None gets nothing.
    if (_tools != DeveloperTools::None) {
        builder.RegisterInstance(_tools);
        builder.RegisterInstance(Kavo::Bingo::Round::RoundCheatSwitches{});
    }
    if (_tools == DeveloperTools::PanelAndBuild) {
        builder.RegisterInstance(Instantiate(Assets::Load<Template<Kavo::Features::A2BAnimation::SimpleA2BExample>>(
                                                 "Kavo/Features/A2BAnimation/SimpleA2BExample"),
                                             nullptr));
    }
    // Ends the program if the game can't start, because its window would stay empty for ever.
    builder.OnError([](const std::exception_ptr& error) {
        // Reports before quitting, so that the cause is recorded while the program still runs.
        ReportUnhandled(error);
        Window::Current().Quit(error);
    });
}

// Keeps the screen on, even if something has switched that off while the app was away.
void RootLifetimeScope::OnFocusChanged(bool hasFocus) {
    // Losing the focus changes nothing. The flag is set again whenever the focus returns.
    if (hasFocus) {
        Window::Current().KeepsScreenOn = true;
    }
}

}  // namespace App
