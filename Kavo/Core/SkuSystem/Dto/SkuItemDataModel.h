#pragma once

namespace Kavo::Core {

// One SKU, as rewards, costs and bundles list them: what it is, and what there is to say of it, such as "amount".
struct SkuItemDataModel {
    std::int64_t SkuId = 0;
    OrderedMap<std::string, JsonValue> SkuData;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&SkuItemDataModel::SkuId, Json::MayBeMissing),
                                                 Json::Member(&SkuItemDataModel::SkuData, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(SkuItemDataModel, (), (SkuId, SkuData))

}  // namespace Kavo::Core
