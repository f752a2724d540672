#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsExitRoundContent.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::Round {

namespace {

// Only GetRewards() matters here: it returns Skus as they are at the time of the call. The others
// are empty so that the class is complete.
class Earned final : public Object, public IRoundRewardsService {
public:
    void Start(std::vector<Ref<BingoCards::IBingoCard>>) override {}
    void Stop() override {}
    SkuCollectionDto GetRewards() const override { return {Skus, {}}; }
    std::optional<SkuCollectionDto> GetBingoRewards() const override { return {}; }
    std::optional<SkuCollectionDto> GetUnusedFreeBoosterRewards() const override { return {}; }
    std::vector<InRoundRewardGroup> GetGroupedRewards() const override { return {}; }
    int GetTotalBingoCount() const override { return 0; }

    std::vector<SkuItemDataModel> Skus;
};

}  // namespace

TEST(RoundRewardsExitRoundContentTests, WhatWouldBeLostIsShownInTheRoomThatThereIs) {
    TestRoomScope room([](ContainerBuilder& builder) {
        builder.Register<Earned>(Lifetime::Singleton).As<IRoundRewardsService>();
        builder.Register<RoundRewardsExitRoundContentProvider>(Lifetime::Singleton);
    });
    const auto earned = room.Resolve<Earned>();
    // Resolved before the round starts, as the provider has to be subscribed when the event is
    // published.
    const auto content = room.Resolve<RoundRewardsExitRoundContentProvider>();
    earned->Skus = {SkuExtensions::Create(SkuId::Coins, 300)};
    EXPECT_FALSE(content->IsApplicable()) << "The round hasn't begun.";
    room.Bus->Publish(Room::RoundStartedEvent{});
    EXPECT_TRUE(content->IsApplicable());

    auto popup = Instantiate(
        Assets::Load<Template<>>("Kavo/Features/ExitRoundConfirmation/Content/kavo-ui-popup-exitround Variant"),
        &room.Layout->Place->Owner());
    auto view = Instantiate(Assets::Load<Template<RoundRewardsExitRoundContentView>>(content->ContentViewAssetPath()),
                            popup->Find("_contentContainer").Get());
    // Fills the view anew each time and steps one frame, since the scale is set in LateUpdate()
    // and not in SetupContent(). The popup must be active for that, or the layout has no size.
    auto scale = [&] {
        content->SetupContent(view);
        popup->SetActive(true);
        room.Game.StepFrame();
        return popup->Find("_rewardPanel")->OwnTransform().LocalScale().X;
    };
    // One reward would fit at a larger scale, so the limit of 1.2 holds.
    EXPECT_FLOAT_EQ(scale(), 1.2f);
    for (const auto skuId : {SkuId::Stars, SkuId::PuzzlesToken, SkuId::QuestToken, SkuId::FreeRound}) {
        earned->Skus.push_back(SkuExtensions::Create(skuId, 3));
    }
    // Five rewards are wider or higher than the area and have to shrink.
    EXPECT_LT(scale(), 1);
    // The list still has five entries, but each amount is 0, so there is nothing to lose.
    for (auto& sku : earned->Skus) {
        sku = SkuExtensions::Create(SkuId::Coins, 0);
    }
    EXPECT_FALSE(content->IsApplicable());
}

}  // namespace Kavo::Bingo::Round
