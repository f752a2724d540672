#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Core {

// A reward or a bundle.
struct SkuCollectionDto {
    std::vector<SkuItemDataModel> Skus;
    // The id under which the reward is registered or was granted.
    std::optional<std::string> RewardId;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&SkuCollectionDto::Skus, Json::MayBeMissing),
                                                 Json::Member(&SkuCollectionDto::RewardId, Json::Name("reward_id")));
};
BOOST_DESCRIBE_STRUCT(SkuCollectionDto, (), (Skus, RewardId))

struct SkuRangeDto {
    SkuId Id = SkuId::Unknown;
    int MinAmount = 0;
    int MaxAmount = 0;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&SkuRangeDto::Id, Json::Name("skuId")));
};
BOOST_DESCRIBE_STRUCT(SkuRangeDto, (), (Id, MinAmount, MaxAmount))

}  // namespace Kavo::Core
