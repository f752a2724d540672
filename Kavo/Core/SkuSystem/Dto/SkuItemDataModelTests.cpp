/*
 * Pins down how SKU items are read from JSON, and which ids and amounts SkuExtensions accepts,
 * converts or refuses.
 */
#include <gtest/gtest.h>

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Core {

TEST(SkuItemDataModelTests, IsReadWithOrWithoutData) {
    const auto items = Json::Read<std::vector<SkuItemDataModel>>(
        R"([{"skuId":15430001,"skuData":{"amount":5}},{"skuId":1},{"skuId":2,"skuData":null}])");
    EXPECT_EQ(items[0].SkuId, 15430001);
    EXPECT_EQ(items[0].SkuData.at("amount"), 5);
    EXPECT_TRUE(items[1].SkuData.empty() && items[2].SkuData.empty());
}

TEST(SkuItemDataModelTests, AnIdThatIsTooLargeIsNobodys) {
    EXPECT_EQ(SkuExtensions::GetSkuId({.SkuId = 15430001}), SkuId::Coins);
    // The low 32 bits are those of Coins, so a cast without a range check would return Coins here.
    EXPECT_EQ(SkuExtensions::GetSkuId({.SkuId = (std::int64_t{1} << 32) + 15430001}), SkuId::Unknown);
}

TEST(SkuItemDataModelTests, AmountsAreWholeHoweverTheyAreWritten) {
    auto amount = [](JsonValue value) { return SkuExtensions::GetAmount({.SkuData = {{"amount", std::move(value)}}}); };
    EXPECT_EQ(amount("250"), 250);
    EXPECT_EQ(amount(37.5), 38);
    // Rounding works in 64 bits, but 10000000000 doesn't fit an int, so narrowing it throws.
    EXPECT_THROW(amount(1e10), ArgumentError);
    EXPECT_THROW(amount("many"), JsonError);
}

}  // namespace Kavo::Core
