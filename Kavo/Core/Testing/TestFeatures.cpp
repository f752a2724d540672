/*
 * Runs the real feature manager against a scripted server, login, room and application state.
 * Say() prepares what the server will answer, and Start() then builds a scope and steps frames
 * until the manager has initialized. The scripted objects belong to TestFeatures rather than to
 * the scope, so they keep their state when Start() builds the next scope.
 */
#include "Kavo/Core/Testing/TestFeatures.h"

#include "Base/EventBus.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Core/TimerService/TimerServiceInstaller.h"

namespace Kavo::Core {

// Replaces whatever was said before about the same feature, in both answers. With an event "e1"
// the feature has two launches available, the default one and "e1". A default event among the
// given ones isn't added a second time.
void TestFeatureServer::Say(const std::string& featureKey, const std::string& events) {
    auto feature = Json::Read<FeatureResponse>(R"({"featureKey":")" + featureKey + R"(","events":[)" + events + "]}");
    AvailableFeatureDataModel available{featureKey, {{.Id = FeatureEventIds::Default}}};
    for (const auto& event : feature.Events) {
        if (!FeatureEventIds::IsDefault(event.EventId)) {
            available.Launches.push_back({.Id = event.EventId});
        }
    }
    std::erase_if(Answer.Features, [&](const auto& each) { return each.FeatureKey == featureKey; });
    std::erase_if(Available.AvailableFeatures, [&](const auto& each) { return each.Id == featureKey; });
    // Moved only now, because the loop above still reads the events.
    Answer.Features.push_back(std::move(feature));
    Available.AvailableFeatures.push_back(std::move(available));
}

Task<GetFeaturesStateResponse> TestFeatureServer::GetFeatureStateAsync(GetFeaturesStateRequest body,
                                                                       CancellationToken) {
    // Noted before the error is looked at, so failed requests leave a line too.
    Asked.push_back(Json::Write(body.Features));
    return Error ? FailedTask<GetFeaturesStateResponse>(Error) : ReadyTask(Answer);
}

Task<GetFeaturesStateResponse> TestFeatureServer::GetFeatureEventsStateAsync(GetFeaturesStateRequest body,
                                                                             CancellationToken token) {
    auto answer = GetFeatureStateAsync(std::move(body), std::move(token));
    // The call above isn't a coroutine: its line is already in Asked when it returns, so the last
    // line is the one to mark.
    Asked.back().insert(0, "events ");
    return answer;
}

Task<GetAvailableFeaturesResponse> TestFeatureServer::GetAvailableFeaturesAsync(CancellationToken) {
    return Error ? FailedTask<GetAvailableFeaturesResponse>(Error) : ReadyTask(Available);
}

TestFeatures::TestFeatures(Installer install) : _install(std::move(install)) {
    // Logged in from the beginning, so a test that needs another state must change it before
    // Start().
    Login->Succeed("anna");
}

TestFeatures::~TestFeatures() {
    // There is no scope if the test never called Start().
    if (Scope) {
        Scope->Dispose();
    }
    Application->Dispose();
}

void TestFeatures::Start() {
    if (Scope) {
        // The old scope goes first, so that two feature managers never work on the same server and
        // login at once.
        Scope->Dispose();
    }
    ContainerBuilder builder;
    builder.Install<StorageInstaller>();
    builder.Install<TimerServiceInstaller>();
    builder.Install<FeatureManagerInstaller>();
    builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
    builder.RegisterInstance(Server).As<IFeatureGatewayServiceClient, IFeatureAvailabilityApiClient>();
    builder.RegisterInstance(Room).As<IFeatureRoomProgressProvider>();
    builder.RegisterInstance(Login).As<ILoginStateProvider>();
    builder.RegisterInstance(Analytics).As<ITechAnalyticsSender>();
    builder.RegisterInstance(Application).As<IAsyncApplicationStateMonitor>();
    _install(builder);
    Scope = builder.Build();
    auto started = Scope->Resolve<IFeaturesManager>()->InitializeAsync({});
    // Initialization may need frames to go on, so they are stepped here instead of blocking the
    // thread.
    while (!started.IsFinished()) {
        Game.StepFrame();
    }
    // A failed initialization throws out of Start().
    Outcome(started.State()).Rethrow();
    Game.Step(0.1);
}

}  // namespace Kavo::Core
