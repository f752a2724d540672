/*
 * Tests claiming against a test economy, with a server answer and a clock that the tests control.
 * Start feeds in a configuration, resolves the service and activates it; Claim turns the outcome
 * into text that a test can compare. A second Start within a test stands for a restart that finds
 * the stored state again.
 */
#include <gmock/gmock.h>

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Features/HourlyReward/HourlyRewardFeatureControllers.h"
#include "Kavo/Features/HourlyReward/HourlyRewardService.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/Testing/TestEconomy.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::HourlyReward {

class HourlyRewardTests : public testing::Test {
protected:
    // The text is put into the event as raw JSON, so it has to be a complete object.
    void Start(const std::string& configuration) {
        _economy.Server->Say("hourly_reward",
                             R"({"eventId":"default","startTimeSec":1,"configuration":)" + configuration + "}");
        _economy.Start();
        _service = _economy.Resolve<HourlyRewardService>();
        // The service knows only the reward's id, so the content has to be set before a claim.
        // Here it is 50 coins.
        _economy.Resolve<SkuSystem::IRewardsRegistry>()->SetRewardContent(
            IHourlyRewardService::RewardId, {{SkuExtensions::Create(SkuId::Coins, 50)}, {}});
        _service->Activate();
    }
    // Returns the error's message, or an empty string if the claim went through.
    std::string Claim() {
        try {
            _service->Claim();
            return "";
        } catch (const Exception& error) {
            return error.Message();
        }
    }

    SkuSystem::TestEconomy _economy{[](ContainerBuilder& builder) {
        builder.Register<HourlyRewardFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
        builder.Register<HourlyRewardFeatureState>(Lifetime::Singleton).As<IFeatureState>();
        builder.Register<HourlyRewardService>(Lifetime::Singleton);
    }};
    Ref<HourlyRewardService> _service;
};

TEST_F(HourlyRewardTests, IsClaimedOnceInEachInterval) {
    Start(R"({"unlock_room_number":1,"seconds_interval":3600})");
    const auto start = FrameLoop::Current().Clock()->UtcNow();
    EXPECT_EQ(Claim(), "");
    EXPECT_EQ(_economy.Balance(SkuId::Coins), 50);
    // The coins are in the balance at once, but stay pending because no flight has shown them yet.
    EXPECT_EQ(_economy.Pending(SkuId::Coins), 50);
    EXPECT_EQ(_service->NextClaimTimeUtc().Value(), start + Seconds(3600));
    // A claim is accepted from second 3599 on, one second early. At 3598 it is still refused, and
    // the later step of one second reaches the limit.
    _economy.Game.Step(3598);
    EXPECT_EQ(Claim(), "Hourly reward is not available yet");
    // After a restart, the player still has to wait.
    Start(R"({"unlock_room_number":1,"seconds_interval":3600})");
    EXPECT_EQ(Claim(), "Hourly reward is not available yet");
    _economy.Game.Step(1);
    EXPECT_EQ(Claim(), "");
    _service->Deactivate();
    EXPECT_EQ(Claim(), "Hourly reward feature is not active");
    // Two claims of 50 coins went through; the refused ones added nothing.
    EXPECT_EQ(_economy.Balance(SkuId::Coins), 100);
}

TEST_F(HourlyRewardTests, WhatCantBeStoredCanBeClaimedAgain) {
    Start(R"({"unlock_room_number":1,"seconds_interval":3600})");
    {
        const Annalo::CapturedLog log;
        // The disk stays full until the end of this block, so the claim after it can be stored.
        const auto full = _economy.FillDisk();
        EXPECT_NE(Claim(), "");
        EXPECT_EQ(_economy.Balance(SkuId::Coins), 0);
        EXPECT_EQ(_economy.Pending(SkuId::Coins), 0);
    }
    EXPECT_EQ(Claim(), "");
}

TEST_F(HourlyRewardTests, AClockThatWasAheadCostsOneIntervalAtMost) {
    constexpr auto configuration = R"({"unlock_room_number":1,"seconds_interval":3600})";
    Start(configuration);
    // Puts a last claim far in the future into the storage, which the second Start then reads.
    _economy.Resolve<IKeyValueStorage>()->SetJson("hourly_reward/state",
                                                  R"({"last_claim_time":"2099-01-01T00:00:00Z"})");
    Start(configuration);
    EXPECT_EQ(Claim(), "Hourly reward is not available yet");
    // The interval counts from the restart, not from 2099, so 3600 seconds are enough.
    _economy.Game.Step(3600);
    EXPECT_EQ(Claim(), "");
}

TEST_F(HourlyRewardTests, AnIntervalThatIsNoneIsAMinute) {
    Start(R"({"unlock_room_number":1,"seconds_interval":0})");
    EXPECT_EQ(Claim(), "");
    // The interval of 0 is replaced by the default: the claim is refused after 30 seconds and
    // accepted after 60.
    _economy.Game.Step(30);
    EXPECT_EQ(Claim(), "Hourly reward is not available yet");
    _economy.Game.Step(30);
    EXPECT_EQ(Claim(), "");
}

}  // namespace Kavo::Features::HourlyReward
