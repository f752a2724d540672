#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// What the store offers, as the server says it.
namespace Kavo::Features::Store {

enum class StoreCostType : std::int32_t { RealMoney, Coins };
BOOST_DESCRIBE_ENUM(StoreCostType, RealMoney, Coins)
enum class StoreBadgeType : std::int32_t { None, BestValue, MostPopular };
BOOST_DESCRIBE_ENUM(StoreBadgeType, None, BestValue, MostPopular)
// Whether an offer stands in the carousel, or in the list below it.
enum class StoreOfferLayoutType : std::int32_t { Regular, Carousel };
BOOST_DESCRIBE_ENUM(StoreOfferLayoutType, Regular, Carousel)

struct StoreCostDataModel {
    StoreCostType Type = StoreCostType::RealMoney;
    // The product in the app store, and a number that the payments need. Only set for items that cost money.
    std::optional<std::string> ProductName;
    std::optional<std::string> PageAttributeId;
    // In coins or US dollars.
    double PriceValue = 0;
    std::optional<double> OldPriceValue;
    std::optional<std::int32_t> DiscountPercentage;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(StoreCostDataModel, (),
                      (Type, ProductName, PageAttributeId, PriceValue, OldPriceValue, DiscountPercentage))

struct StoreItemDataModel {
    std::string Id;
    std::optional<std::string> TitleKey;  // in the texts of the store
    std::vector<SkuItemDataModel> Rewards;
    StoreCostDataModel Cost;
    StoreBadgeType BadgeType = StoreBadgeType::None;
    std::optional<std::int32_t> MoreRewardPercentage;
    std::optional<std::int32_t> OldRewardValue;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&StoreItemDataModel::BadgeType, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(StoreItemDataModel, (),
                      (Id, TitleKey, Rewards, Cost, BadgeType, MoreRewardPercentage, OldRewardValue))

// An item that may be limited in number and in time.
struct StoreOfferItemDataModel : StoreItemDataModel {
    std::int64_t PrimeCurrency = 0;  // the reward that the card shows first
    std::optional<std::int32_t> MaxPurchaseAmount;
    std::optional<std::int64_t> EndTimeSec;  // by the server's clock
    StoreOfferLayoutType LayoutType = StoreOfferLayoutType::Regular;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&StoreOfferItemDataModel::LayoutType, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(StoreOfferItemDataModel, (StoreItemDataModel),
                      (PrimeCurrency, MaxPurchaseAmount, EndTimeSec, LayoutType))

struct StoreSinglesGroupDataModel {
    std::optional<std::string> TitleKey;
    std::vector<StoreItemDataModel> Items;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&StoreSinglesGroupDataModel::Items, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(StoreSinglesGroupDataModel, (), (TitleKey, Items))

struct StoreSectionsDataModel {
    std::vector<StoreOfferItemDataModel> Offers;
    std::vector<StoreSinglesGroupDataModel> Singles;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&StoreSectionsDataModel::Offers, Json::OmitDefault),
                                                 Json::Member(&StoreSectionsDataModel::Singles, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(StoreSectionsDataModel, (), (Offers, Singles))

struct StoreClientConfigurationDataModel {
    std::optional<std::int64_t> SaleEndTime;
    std::optional<StoreSectionsDataModel> Sections;  // without any the store is closed

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(StoreClientConfigurationDataModel, (), (SaleEndTime, Sections))

}  // namespace Kavo::Features::Store
