#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

#include <gtest/gtest.h>

namespace Kavo::Core {

TEST(SkuItemDataModelTests, IsReadWithOrWithoutData) {
    const auto items = Json::Read<std::vector<SkuItemDataModel>>(
        R"([{"skuId":15430001,"skuData":{"amount":5}},{"skuId":1},{"skuId":2,"skuData":null}])");
    EXPECT_EQ(items[0].SkuId, 15430001);
    EXPECT_EQ(items[0].SkuData.at("amount"), 5);
    EXPECT_TRUE(items[1].SkuData.empty() && items[2].SkuData.empty());
}

}  // namespace Kavo::Core
