#pragma once

#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/Saga/Commands/SagaInitCommand.h"
#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Installer/SagaInstaller.h"
#include "Kavo/Features/Saga/Providers/SagaSceneDataProvider.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"

namespace Kavo::Features::Saga {

// An island as the server describes it: "beach: palm 1, hut 2 palm, boat 2 palm hut" has three items, each with its
// price and the items that have to be built before. The island pays 100 coins.
inline SagaSceneDataModel TestScene(const std::string& text) {
    SagaSceneDataModel scene{.SceneId = text.substr(0, text.find(':')),
                             .Rewards = {SkuExtensions::Create(SkuId::Coins, 100)}};
    std::istringstream items(text.substr(scene.SceneId.size() + 1));
    for (std::string each; std::getline(items, each, ',');) {
        std::istringstream words(each);
        auto& item = scene.Items.emplace_back();
        words >> item.ItemId >> item.Price;
        for (std::string id; words >> id;) {
            item.PrerequisiteItems.push_back(id);
        }
    }
    return scene;
}

// The saga's data on the real store and feature manager.
struct TestSaga {
    // A map of the islands with these ids. `scenes` describes those whose items the server sends, as TestScene takes
    // them.
    static SagaConfigurationResponse Map(const std::vector<std::string>& ids, const std::vector<std::string>& scenes) {
        SagaConfigurationResponse map;
        for (const auto& id : ids) {
            map.Map.push_back({id, static_cast<int>(map.Map.size()) + 1});
        }
        std::ranges::transform(scenes, std::back_inserter(map.Scenes), TestScene);
        return map;
    }
    void Say(const SagaConfigurationResponse& map) const {
        Features.Server->Say("saga", R"({"eventId":"default","startTimeSec":1,"configHash":")" +
                                         std::to_string(std::hash<std::string>()(Json::Write(map))) +
                                         R"(","configuration":)" + Json::Write(map) + "}");
    }
    // Starts the app anew, up to the lobby.
    void Start() {
        Features.Start();
        const auto started = Features.Resolve<SagaInitCommand>()->ExecuteAsync({});
        Features.Game.Step(0.1);
        Outcome(started.State()).Rethrow();
    }
    // Has the game fetch what the server says now.
    void Sync() {
        Features.Room->RoomChanged().Raise();
        Features.Game.Step(0.1);
    }
    template <class T>
    Ref<T> Resolve() {
        return Features.Resolve<T>();
    }
    int Stars() { return Resolve<SkuSystem::IBalanceService>()->GetBalance(SkuId::Stars); }
    void SetStars(int stars) { Resolve<SkuSystem::IBalanceService>()->Set(SkuId::Stars, stars); }

    TestFeatures Features{[](ContainerBuilder& builder) {
        builder.Install<DataProviderInstaller>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Install<SkuSystem::SkuSystemInstaller>();
        builder.Install<SagaInstaller>();
    }};
};

}  // namespace Kavo::Features::Saga
