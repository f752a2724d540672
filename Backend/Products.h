#pragma once

#include "Backend/Service.h"

namespace Backend {

struct ProductSku {
    std::int32_t SkuId = 0;
    std::int64_t Quantity = 0;
};
BOOST_DESCRIBE_STRUCT(ProductSku, (), (SkuId, Quantity))

// Something that is sold for money. This server knows it by its page or its page attribute, the phone's store by name.
struct Product {
    std::string Name;
    std::int64_t PageAttributeId = 0;
    std::string PageId;
    std::vector<ProductSku> Skus;
};

// Everything that the game sells for money. It is read from the configurations that the game gets, so the two can't
// differ.
std::vector<Product> ProductsFor(const Call& call);

}  // namespace Backend
