/*
 * Builds a container with the real Saga, SkuSystem and presentation installers, and puts test
 * doubles in place of the server, login, analytics and tutorial progress. The constructor starts
 * the features and finishes two tutorial steps, so a test begins with a running game and no visit
 * yet. A test then prepares the map, buildings or stars, calls Enter() to run SagaRootController,
 * and looks at the result with Shows() or Balance(). Time passes only when the game is stepped,
 * which the constructor, Enter() and Leave() do themselves.
 */
#pragma once

#include "Engine/UI/Screen.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Ftue/Testing/TestFtueProgress.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/Saga/SagaRootController.h"
#include "Kavo/Features/Saga/Testing/TestSaga.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Saga {

// A lobby that has nothing but the saga, on the real store. The map has the first two islands of the game.
class TestSagaLobby {
public:
    static constexpr auto Beach = "SagaScene_001_IntroScene";
    static constexpr auto Village = "SagaScene_002_CommunityResort";

    TestSagaLobby() {
        Idle->SetIdle(true);
        const auto started = Resolve<IFeaturesManager>()->InitializeAsync({});
        Popups.Game.Step(0.1);
        // If the start of the features failed, its error comes out here, in the constructor, and
        // not as a strange result later in the test.
        Outcome(started.State()).Rethrow();
        // Both steps are done before the first Enter(), so the lobby opens with them already
        // completed.
        Ftue->CompleteStep(Ftue::FtueStepKey::LobbyFtueFirstItemPurchase);
        Ftue->CompleteStep(Ftue::FtueStepKey::LobbyFtueSceneCompleted);
    }

    // Leaves the lobby, and enters it again.
    void Enter() {
        Leave();
        // The last source was cancelled by Leave(), so each visit needs a new one.
        _visit = CancellationSource();
        _root = Popups.Root->ExecuteAndWaitResultAsync<SagaRootController>(_visit.Token());
        Popups.Game.Step(0.3);
    }
    void Leave() {
        _visit.Cancel();
        Popups.Game.StepFrame();
    }
    void SetMap(const SagaConfigurationResponse& map) {
        Resolve<SagaFeatureConfiguration>()->ApplyLocal(map);
        // The new map is applied before the notice, so whoever reacts to the notice can read it.
        Resolve<SagaFeatureConfiguration>()->NotifyChanged();
    }
    // Builds items on the current island until it has `count`.
    void Build(std::size_t count) {
        auto& progression = Progression->GetOrAddSceneProgression(Progression->CurrentSceneId());
        for (const auto& item : Resolve<SagaSceneDataProvider>()->UnpurchasedItems()) {
            // `count` is the total and not what is added: with 2 items bought, Build(5) adds 3 and
            // Build(1) adds none. If the island has too few items left, all of them are bought. No
            // stars are spent.
            if (progression.PurchasedItems.size() < count) {
                progression.PurchasedItems.push_back(item.Id);
            }
        }
        Resolve<SagaSaveCommand>()->Execute();
    }
    int Balance(SkuId skuId) { return Resolve<SkuSystem::IBalanceService>()->GetBalance(skuId); }
    void SetStars(int stars) { Resolve<SkuSystem::IBalanceService>()->Set(SkuId::Stars, stars); }
    bool Shows(std::string_view path) const {
        const auto object = Popups.Game.World->Find(path);
        // False both if nothing is at the path and if the object there isn't active.
        return object && object->IsActiveInHierarchy();
    }
    template <class T>
    Ref<T> Resolve() {
        return Popups.Resolve<T>();
    }

    // Must stay the first field: the fields below resolve from it when they are initialized, and
    // they are destroyed before it.
    TestPopups Popups{[](ContainerBuilder& builder) {
        builder.Install<CoreInstaller>();
        builder.Register<TestFeatureServer>(Lifetime::Singleton)
            .As<IFeatureGatewayServiceClient, IFeatureAvailabilityApiClient>();
        builder.Register<TestRoomProgress>(Lifetime::Singleton).As<IFeatureRoomProgressProvider>();
        builder.Register<TestLogin>(Lifetime::Singleton).As<ILoginStateProvider>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender, ITechAnalyticsSender>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker, TestUiAnalytics>();
        // Registered as its own type as well, because the `Ftue` field resolves the concrete class
        // to complete steps.
        builder.Register<Ftue::TestFtueProgress>(Lifetime::Singleton)
            .As<Ftue::IFtueProgressService, Ftue::TestFtueProgress>();
        builder.Register<Lobby::PendingRewardAnimations>(Lifetime::Singleton).As<Lobby::IPendingRewardAnimations>();
        builder.Register<Lobby::LobbyGate>(Lifetime::Singleton).As<Lobby::ILobbyGate>();
        builder.Install<PresentationInstaller>();
        builder.Install<PointingFingerInstaller>();
        builder.Install<SkuSystem::SkuSystemInstaller>();
        builder.Install<SagaInstaller>();
    }};
    const Ref<TestIdleState> Idle = Resolve<TestIdleState>();
    const Ref<Ftue::TestFtueProgress> Ftue = Resolve<Ftue::TestFtueProgress>();
    const Ref<ISagaProgressionModel> Progression = Resolve<ISagaProgressionModel>();

private:
    CancellationSource _visit;
    Task<> _root = ReadyTask();
};

}  // namespace Kavo::Features::Saga
