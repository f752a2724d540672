/*
 * Runs the decorator against a TestBillingClient that answers with a given list of codes, while a
 * SteppedClock moves time by hand. The first test advances the clock in three steps and counts the
 * store's calls after each, so it checks when attempts happen as well as how many. The second
 * checks that launching the purchase sheet isn't repeated as ConsumeAsync is.
 */
#include "Libraries/Veltrano.Purchases/BillingClientRetryDecorator.h"

#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Libraries/Veltrano.Purchases/Testing/TestBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

TEST(BillingClientRetryDecoratorTests, AsksAgainOnlyWhenTheStoreCouldNotBeReached) {
    using enum BillingResponseCode;
    struct Case {
        std::vector<BillingResponseCode> Codes;
        int MaxAttempts;
        BillingResponseCode Result;
        std::size_t Calls;
    };
    // MaxAttempts counts the first call too, so with 1 nothing is repeated. ServiceDisconnected
    // and Error end after one call although two are allowed.
    for (const auto& [codes, maxAttempts, expected, calls] : {Case{{NetworkError, NetworkError}, 2, NetworkError, 2},
                                                              {{ServiceUnavailable, Ok}, 2, Ok, 2},
                                                              {{NetworkError, NetworkError, Ok}, 3, Ok, 3},
                                                              {{NetworkError}, 1, NetworkError, 1},
                                                              {{ServiceDisconnected}, 2, ServiceDisconnected, 1},
                                                              {{Error}, 2, Error, 1}}) {
        const auto clock = Make<SteppedClock>(UtcTime());
        const auto store = Make<TestBillingClient>();
        store->Codes = codes;
        const auto client = Make<BillingClientRetryDecorator>(store, maxAttempts, 500, clock);
        const auto result = client->ConsumeAsync("t");
        clock->Advance(Seconds(0.999));
        EXPECT_EQ(store->Calls.size(), 1u);
        clock->Advance(Seconds(0.201));
        // At 1.2 s a second call has been made if one is due. The case with three calls still
        // waits for its third, which has to come by 3.6 s.
        EXPECT_EQ(store->Calls.size(), std::min<std::size_t>(calls, 2));
        clock->Advance(Seconds(2.4));
        EXPECT_EQ(Settle(result).Value().ResponseCode, expected);
        EXPECT_EQ(store->Calls.size(), calls);
    }
}

TEST(BillingClientRetryDecoratorTests, ShowsNoSheetTwice) {
    const auto store = Make<TestBillingClient>();
    store->Launch = {BillingResponseCode::NetworkError, "away"};
    const auto client = Make<BillingClientRetryDecorator>(store, 2, 500, Make<SteppedClock>(UtcTime()));
    // ConsumeAsync would be repeated after this code.
    EXPECT_EQ(client->LaunchBillingFlow({}).ResponseCode, BillingResponseCode::NetworkError);
    EXPECT_EQ(store->Launched.size(), 1u);
}

}  // namespace Veltrano::Purchases::GooglePlay
