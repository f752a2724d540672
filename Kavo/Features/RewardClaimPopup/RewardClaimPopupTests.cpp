/*
 * Checks the claim popup from its opening to the landing of the rewards, and the queue of requests
 * waiting to be shown. The popup runs with real widgets and a real pending balance, while Flights
 * and Rewards stand in for the flight command and the registry. Flights notes what took off and
 * from which side, and holds the landing back until a test completes it. That separates the moment
 * the popup closes from the moment the rewards arrive.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"
#include "Kavo/Features/SkuSystem/PendingBalanceService.h"
#include "Kavo/Features/SkuSystem/Widgets/SkuWidgetsFactory.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::RewardClaimPopup {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The flights land when the test completes Landing.
class Flights final : public Object, public Lobby::IFlyingSkuBatchCommand {
public:
    Task<> ExecuteAsync(Lobby::FlyingSkuAnimationBatch batch, CancellationToken token) override {
        for (const auto& flight : batch.Animations) {
            // Gives entries such as "Coins left": a negative X counts as left, zero and above as
            // right.
            Flown.push_back(Text::Format("{0} {1}", SkuExtensions::GetSkuId(flight.CollectedSku),
                                         flight.SourcePosition.X < 0 ? "left" : "right"));
        }
        // The flight ends with Landing, or earlier if its token is cancelled.
        return Attached(Landing.Task(), std::move(token));
    }
    std::vector<std::string> Flown;
    CompletionSource<> Landing;
};

// Knows only the reward that the popup asks for.
class Rewards final : public Object, public SkuSystem::IRewardsRegistry {
public:
    void SetRewardContent(const std::string&, SkuCollectionDto) override {}
    SkuCollectionDto GetRewardContent(const std::string& rewardId) const override {
        // Throws for any other id, which the last popup test relies on.
        if (rewardId != "daily") {
            throw ArgumentError("rewardId", "Reward with id " + rewardId + " not found in registry.");
        }
        return Content;
    }
    SkuCollectionDto Normalize(const SkuCollectionDto& rewards) const override { return rewards; }

    // Two rewards, so the panel has one on each side of the middle.
    SkuCollectionDto Content{{SkuExtensions::Create(SkuId::Coins, 500), SkuExtensions::Create(SkuId::Stars, 2)}, {}};
};

}  // namespace

class RewardClaimPopupTests : public testing::Test {
protected:
    Task<> Show(std::string rewardId, bool waits, CancellationToken token = {}) {
        return _popups.Show->ShowAsync<RewardClaimPopupController>(
            {std::move(rewardId), {"Common", "common.got-it"}, {}, waits}, std::move(token));
    }

    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
        builder.Register<SkuSystem::SkuWidgetsFactory>(Lifetime::Singleton).As<SkuSystem::ISkuWidgetsFactory>();
        builder.Install<PresentationInstaller>();
        builder.Register<Flights>(Lifetime::Singleton).As<Lobby::IFlyingSkuBatchCommand>();
        builder.Register<Rewards>(Lifetime::Singleton).As<SkuSystem::IRewardsRegistry>();
        builder.Register<SkuSystem::PendingBalanceService>(Lifetime::Singleton).As<SkuSystem::IPendingBalanceService>();
    }};
    const Ref<Flights> _flights = _popups.Resolve<Flights>();
};

TEST_F(RewardClaimPopupTests, WhatIsCollectedFliesFromItsPlace) {
    for (const bool waits : {false, true}) {
        // A completed source would let the second round's flights land at once, so each round gets
        // a new one.
        _flights->Landing = {};
        _flights->Flown.clear();
        auto popup = Show("daily", waits);
        _popups.Game.Step(2);
        // Nothing may take off before the tap, nor may the timeout have collected the reward by
        // now.
        EXPECT_THAT(_flights->Flown, IsEmpty());
        _popups.Game.Tap("ClaimButton");
        _popups.Game.Step(2);
        EXPECT_THAT(_flights->Flown, ElementsAre("Coins left", "Stars right"));
        // With the landing still held back, the popup has closed if it doesn't wait and is open if
        // it does.
        EXPECT_NE(popup.IsFinished(), waits);
        _flights->Landing.TryComplete();
        _popups.Game.Step(1);
        EXPECT_TRUE(popup.IsFinished());
    }
}

TEST_F(RewardClaimPopupTests, CoveredAtAnyTimeItsRewardsAreSeenAndCollected) {
    // Landing isn't what matters here, so the flights land as soon as they start.
    _flights->Landing.TryComplete();
    // Covers the popup at 0, 0.2, 0.4 seconds and so on, to catch it at different stages of
    // loading and showing.
    for (double seconds = 0; seconds < 1; seconds += 0.2) {
        SCOPED_TRACE(seconds);
        _flights->Flown.clear();
        const auto popup = Show("daily", false);
        _popups.Game.Step(seconds);
        const auto cover = _popups.Show->ShowAsync<UI::GenericErrorPopupController>(
            {{"Common", "common.error"}, {"Common", "common.error"}, {"Common", "common.ok"}});
        _popups.Game.Step(1);
        _popups.Game.Tap("_actionButton");
        _popups.Game.Step(2);
        EXPECT_TRUE(cover.IsFinished());
        // Closing the cover must leave the popup waiting for its own click. ASSERT ends the test
        // here, so that later rounds don't run on top of a broken one.
        ASSERT_FALSE(popup.IsFinished());
        for (const auto& sku : _popups.Game.World->Find("_rewardPanel")->AllInChildren<SkuSystem::BaseSkuView>()) {
            // A show animation cut off by the cover would leave a widget at another size.
            EXPECT_EQ(sku->OwnTransform().LocalScale().X, 1);
        }
        _popups.Game.Tap("ClaimButton");
        _popups.Game.Step(2);
        EXPECT_THAT(_flights->Flown, ElementsAre("Coins left", "Stars right"));
        ASSERT_TRUE(popup.IsFinished());
    }
}

TEST_F(RewardClaimPopupTests, AnEmptyRewardIsCollectedAndAnUnknownOneFails) {
    // Landing is never completed in this test. The popup still finishes although it waits for its
    // flights, because an empty batch doesn't reach the flight command.
    _popups.Resolve<Rewards>()->Content = {};
    auto popup = Show("daily", true);
    _popups.Game.Step(2);
    _popups.Game.Tap("ClaimButton");
    _popups.Game.Step(2);
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_THAT(_flights->Flown, IsEmpty());

    const Annalo::CapturedLog log;
    // Nothing is tapped, so the failure comes from setting the popup up. An error during the
    // flight would be reported and wouldn't fail the task.
    popup = Show("other", true);
    _popups.Game.Step(1);
    EXPECT_EQ(popup.Status(), TaskStatus::Failed);
}

TEST(RewardClaimPendingRequestsTests, TheOldestComesFirst) {
    const auto requests = Make<RewardClaimPendingRequests>();
    // The two requests for "a" aren't neighbours: removing them must take both and keep "b" ahead
    // of "c".
    for (const auto* id : {"a", "b", "a", "c"}) {
        requests->Enqueue({id, {}});
    }
    requests->Remove("a");
    EXPECT_EQ(requests->TryDequeue()->RewardId, "b");
    EXPECT_EQ(requests->TryDequeue()->RewardId, "c");
    // An empty queue gives an empty optional rather than an error.
    EXPECT_FALSE(requests->TryDequeue());
}

}  // namespace Kavo::Features::RewardClaimPopup
