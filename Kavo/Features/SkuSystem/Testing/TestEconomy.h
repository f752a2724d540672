#pragma once

#include "Kavo/Core/Controllers/ControllerFactory.h"
#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/FeatureManager/Api/OvraDataModels.h"
#include "Kavo/Core/Scopes/ScopesInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"

namespace Kavo::Features::SkuSystem {

// The feature manager and the economy on one real store, for events that cost and pay something.
class TestEconomy : public TestFeatures {
public:
    // The token, if any, is stored in this partition.
    explicit TestEconomy(const Installer& install, SkuId token = SkuId::Unknown, const std::string& partition = "")
        : TestFeatures([=, this](ContainerBuilder& builder) {
              builder.Register<ControllerFactory>(Lifetime::Scoped).As<IControllerFactory>();
              builder.Install<ScopesInstaller>();
              builder.Install<DataProviderInstaller>();
              builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
              builder.Install<SkuSystemInstaller>();
              builder.Register<RewardClaimPopup::RewardClaimPendingRequests>(Lifetime::Singleton)
                  .As<RewardClaimPopup::IRewardClaimPendingRequests>();
              builder.RegisterInstance(Login).As<IUserDataProvider>();
              if (token != SkuId::Unknown) {
                  SkuRegistry::RegisterIn(builder, token, partition);
              }
              install(builder);
          }) {}

    ~TestEconomy() { End(); }

    void Start() {
        End();
        TestFeatures::Start();
        Root = Scope->Create<TestTree::RootController>();
        Root->LaunchTree({});
    }

    int Balance(SkuId skuId) { return Resolve<IBalanceService>()->GetBalance(skuId); }
    int Pending(SkuId skuId) { return Resolve<IPendingBalanceService>()->GetPendingAmount(skuId); }
    // Nothing can be stored while the returned transaction lives.
    auto FillDisk() { return Resolve<IDatabase>()->BeginTransaction(); }
    // Has the server send an event made of tiers, each given by the tokens that its milestones cost, and the coins that
    // it pays. Tiers without ids replace those that the game has, even in the same run.
    void SayTiers(const std::string& featureKey, const std::string& eventId, SkuId token,
                  const std::vector<std::pair<std::vector<int>, int>>& tiers, bool hasIds = true) {
        OvraClientConfigurationDataModel data;
        for (const auto& [costs, coins] : tiers) {
            auto& tier = data.Tiers.emplace_back(hasIds ? Text::Format("t{0}", data.Tiers.size()) : "");
            for (const int cost : costs) {
                tier.Milestones.push_back({.Id = Text::Format("{0}.{1}", tier.TierId, tier.Milestones.size()),
                                           .CostOptions = {{.Type = OvraCostOptionType::Free},
                                                           {.Type = OvraCostOptionType::Sku,
                                                            .SkuCostObject = {SkuExtensions::Create(token, cost)}}}});
            }
            tier.Rewards = {.Skus = {SkuExtensions::Create(SkuId::Coins, coins)}};
        }
        Server->Say(featureKey, R"({"eventId":")" + eventId + R"(","startTimeSec":1767599000,"configuration":)" +
                                    Json::Write(data) + "}");
    }
    // Asks the server again.
    void Sync() {
        Room->RoomChanged().Raise();
        Game.Step(0.1);
    }

    // Runs the controllers of features. Each start makes a new one.
    Ref<TestTree::RootController> Root;

private:
    void End() {
        if (Root) {
            Root->Dispose();
        }
    }
};

}  // namespace Kavo::Features::SkuSystem
