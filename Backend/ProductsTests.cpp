#include "Backend/Products.h"

#include <gtest/gtest.h>

#include "Base/Testing/TestFolder.h"

namespace Backend {

// Whatever the game is told to sell for money can be sold: the store on the phone knows its price, and the server what
// it is.
TEST(ProductsTests, EverythingForMoneyCanBeBought) {
    const TestFolder folder;
    const Store records(folder.Path);
    const HttpCall http;
    const auto realtime = Make<Realtime>();
    std::set<std::string> pages;
    for (const auto& product : ProductsFor(Call(http, records, UtcTime(Seconds(1'767'600'000)), *realtime))) {
        SCOPED_TRACE(product.Name);
        const auto price = product.Name.substr(product.Name.rfind('.') + 1);
        EXPECT_TRUE(!price.empty() && price.find_first_not_of("0123456789") == price.npos) << "It ends with no price.";
        EXPECT_FALSE(product.Skus.empty());
        const auto page =
            product.PageId.empty() ? "attribute " + std::to_string(product.PageAttributeId) : product.PageId;
        EXPECT_TRUE(page != "attribute 0" && pages.insert(page).second) << "Its page is missing, or another's.";
    }
}

}  // namespace Backend
