#pragma once

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/FeatureManager/Api/IFeatureAvailabilityApiClient.h"
#include "Kavo/Core/FeatureManager/Api/IFeatureGatewayServiceClient.h"
#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"
#include "Kavo/Core/FeatureManager/FeatureManagerInstaller.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"
#include "Kavo/Core/FeatureManager/IFeaturesManager.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestLogin.h"

namespace Kavo::Core {

// Answers for the feature gateway and for what is available.
class TestFeatureServer final : public Object,
                                public IFeatureGatewayServiceClient,
                                public IFeatureAvailabilityApiClient {
public:
    // Sets all events of a feature, as JSON separated by commas. They are available, and so is the default one.
    void Say(const std::string& featureKey, const std::string& events);
    Task<GetFeaturesStateResponse> GetFeatureStateAsync(GetFeaturesStateRequest body, CancellationToken) override;
    Task<GetFeaturesStateResponse> GetFeatureEventsStateAsync(GetFeaturesStateRequest body,
                                                              CancellationToken token) override;
    Task<GetAvailableFeaturesResponse> GetAvailableFeaturesAsync(CancellationToken) override;
    // What was asked since the last call, a line for each request.
    std::vector<std::string> TakeAsked() { return std::exchange(Asked, {}); }

    GetFeaturesStateResponse Answer;
    GetAvailableFeaturesResponse Available;
    // If set, every request fails with this.
    std::exception_ptr Error;
    std::vector<std::string> Asked;
};

class TestRoomProgress final : public Object, public IFeatureRoomProgressProvider {
public:
    int CurrentRoomNumber() const override { return Number; }
    Event<>& RoomChanged() override { return _changed; }
    int Number = 1;

private:
    Event<> _changed;
};

// The feature manager with its store, and a server that says what the test wants:
//
//     TestFeatures features([](ContainerBuilder& builder) {
//         builder.Register<QuestConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
//     });
//     features.Server->Say("quests", R"({"eventId":"e1","startTimeSec":1767600000,"configuration":{"Goal":5}})");
//     features.Start();
//     features.Resolve<QuestConfiguration>()->GetRunningEntry();
class TestFeatures {
public:
    explicit TestFeatures(Installer install);
    ~TestFeatures();

    // Restores the features and syncs them. A second call is the next start of the app.
    void Start();
    template <class T>
    Ref<T> Resolve() {
        return Scope->Resolve<T>();
    }

    TestGame Game;
    const Ref<TestFeatureServer> Server = Make<TestFeatureServer>();
    const Ref<TestRoomProgress> Room = Make<TestRoomProgress>();
    const Ref<TestLogin> Login = Make<TestLogin>();
    const Ref<TestAnalytics> Analytics = Make<TestAnalytics>();
    const Ref<ApplicationStateMonitor> Application = Make<ApplicationStateMonitor>();
    Ref<Resolver> Scope;

private:
    const Installer _install;
};

}  // namespace Kavo::Core
