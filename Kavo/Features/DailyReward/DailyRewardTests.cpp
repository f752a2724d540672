/*
 * Tests the payment through a whole test economy, and the hours of the notification on their own.
 * The fixture lets a test server send an event, starts the game with the controller, and sums up
 * the outcome in one string. A repeated Start() stands for the next start of the app, which is how
 * the tests tell what is stored from what is only remembered in memory.
 */
#include <gmock/gmock.h>

#include "Base/Testing/TestTimeZone.h"
#include "Kavo/Features/DailyReward/DailyRewardFeatureController.h"
#include "Kavo/Features/DailyReward/DailyRewardLocalNotificationHandler.h"
#include "Kavo/Features/SkuSystem/Testing/TestEconomy.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::DailyReward {

class DailyRewardTests : public testing::Test {
protected:
    static constexpr std::int64_t Now = 1'767'600'000;

    // Gives the members without the outer braces, which Say() adds. `more` has to be empty or end
    // with a comma, because the configuration follows it directly.
    static std::string Event(const std::string& eventId, const std::string& more, int coins = 10) {
        return Text::Format(R"("eventId":"{0}","startTimeSec":{1},{2})", eventId, Now - 100, more) +
               Text::Format(R"("configuration":{"rewards":[{"skuId":15430001,"skuData":{"amount":{0}}}]})", coins);
    }
    void Say(const std::string& event) { _economy.Server->Say("daily_reward", "{" + event + "}"); }
    void Start() {
        _economy.Start();
        _economy.Root->Execute<DailyRewardFeatureController>();
    }
    // The player's coins, how many of them are pending, and the reward that the lobby is to hand over.
    std::string Paid() {
        // Takes the request out of the queue, so a second call shows it only if it was queued
        // again.
        const auto request = _economy.Resolve<RewardClaimPopup::IRewardClaimPendingRequests>()->TryDequeue();
        return Text::Format("{0} {1} {2}", _economy.Balance(SkuId::Coins), _economy.Pending(SkuId::Coins),
                            request ? request->RewardId : "");
    }

    // The same registrations as the installer's, but without the notification handler.
    SkuSystem::TestEconomy _economy{[](ContainerBuilder& builder) {
        builder.Register<DailyRewardFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
        builder.Register<DailyRewardFeatureState>(Lifetime::Singleton).As<IFeatureState>();
        builder.Register<DailyRewardEligibilityTracker>(Lifetime::Singleton);
        builder.Register<DailyRewardService>(Lifetime::Singleton).As<IDailyRewardService>();
    }};
};

TEST_F(DailyRewardTests, EachRunOfAnEventPaysOnce) {
    Say(Event("monday", R"("runId":"1","endTimeSec":1767600600,)"));
    Start();
    EXPECT_EQ(Paid(), "10 10 daily_reward");
    const auto next = [&] { return _economy.Resolve<IDailyRewardService>()->NextAvailableTime().Value(); };
    // Run 1 is paid and names its end, so that end counts rather than its start plus a day.
    EXPECT_EQ(next(), UtcTime(Seconds(1'767'600'600)));
    _economy.Sync();
    Start();
    // The event is retired, so the restart pays nothing and queues no request; the ten coins stay
    // and are no longer pending.
    EXPECT_EQ(Paid(), "10 0 ");
    // A new run of the event pays its new amount, even if the previous run isn't over.
    Say(Event("monday", R"("runId":"2",)", 30));
    _economy.Sync();
    // 10 coins from run 1 and 30 from run 2, of which only the new 30 are pending.
    EXPECT_EQ(Paid(), "40 30 daily_reward");
    // Run 2 names no end, so a day is added to its start: 1,767,599,900 + 86,400 = 1,767,686,300.
    EXPECT_EQ(next(), UtcTime(Seconds(Now - 100 + 24 * 60 * 60)));
}

TEST_F(DailyRewardTests, ARewardThatCantBeStoredWaitsForTheNextStart) {
    Say(Event("monday", ""));
    _economy.Start();
    {
        const Annalo::CapturedLog log;
        // The disk is full only within this block, so the steps after it can store again.
        const auto full = _economy.FillDisk();
        _economy.Root->Execute<DailyRewardFeatureController>();
        EXPECT_EQ(Paid(), "0 0 ");
        // Claim() throws, but the controller's start reports the error and goes on.
        EXPECT_EQ(TestGame::TakeErrors().size(), 1);
    }
    _economy.Sync();
    // There is room again, but the service still remembers the failed run and refuses it until the
    // next start.
    EXPECT_EQ(Paid(), "0 0 ");
    Start();
    EXPECT_EQ(Paid(), "10 10 daily_reward");
}

TEST(DailyRewardLocalNotificationTests, NobodyIsCalledAtNight) {
    // In this zone local hours equal UTC hours, so at() can count from a UTC midnight.
    const TestTimeZone zone("UTC0");
    // Hours may go past 24: at(32, 0) is 08:00 on the next day.
    const auto at = [](int hour, int minute) { return UtcTime(Seconds(1'767'571'200 + hour * 3600 + minute * 60)); };
    const struct {
        UtcTime Time;
        UtcTime Appears;
    } cases[] = {
        {at(6, 30), at(8, 0)},   {at(14, 0), at(14, 0)}, {at(20, 0), at(32, 0)},
        {at(23, 15), at(32, 0)}, {at(8, 0), at(8, 0)},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(DailyRewardLocalNotificationHandler::AppearTime(each.Time, 8, 20), each.Appears);
    }
}

}  // namespace Kavo::Features::DailyReward
