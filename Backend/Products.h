#pragma once

#include "Backend/Service.h"

namespace Backend {

struct ProductSku {
    std::int32_t SkuId = 0;
    std::int64_t Quantity = 0;
};
BOOST_DESCRIBE_STRUCT(ProductSku, (), (SkuId, Quantity))

// What is sold for money. The server knows it by its page or the page's attribute, the phone's store by its name.
struct Product {
    std::string Name;
    std::int64_t PageAttributeId = 0;
    std::string PageId;
    std::vector<ProductSku> Skus;
};

// Everything that the game is told to sell, with what it is told to show for it: read from the configurations that the
// server hands out, so that both can't differ.
std::vector<Product> ProductsFor(const Call& call);

}  // namespace Backend
