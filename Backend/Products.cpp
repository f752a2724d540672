#include "Backend/Products.h"

#include <charconv>

#include "Backend/Feature.h"

namespace Backend {

namespace {

struct SkuData {
    std::int64_t Amount = 0;
};
BOOST_DESCRIBE_STRUCT(SkuData, (), (Amount))

struct Sku {
    std::int32_t SkuId = 0;
    Backend::SkuData SkuData;
};
BOOST_DESCRIBE_STRUCT(Sku, (), (SkuId, SkuData))

// How the game's configuration describes an item of the store.
struct ItemCost {
    std::string ProductName;
    std::string PageAttributeId;
};
BOOST_DESCRIBE_STRUCT(ItemCost, (), (ProductName, PageAttributeId))

struct Item {
    ItemCost Cost;
    std::vector<Sku> Rewards;
};
BOOST_DESCRIBE_STRUCT(Item, (), (Cost, Rewards))

// How the game's configuration describes an offer for money: as a milestone of an event.
struct RealMoneyCost {
    std::string MobileProductName;
    std::string ExternalPageId;
};
BOOST_DESCRIBE_STRUCT(RealMoneyCost, (), (MobileProductName, ExternalPageId))

struct CostOption {
    std::optional<RealMoneyCost> RealMoneyCostObject;
};
BOOST_DESCRIBE_STRUCT(CostOption, (), (RealMoneyCostObject))

struct MilestoneRewards {
    std::vector<Sku> Skus;
};
BOOST_DESCRIBE_STRUCT(MilestoneRewards, (), (Skus))

struct Milestone {
    std::vector<CostOption> CostOptions;
    MilestoneRewards Rewards;
};
BOOST_DESCRIBE_STRUCT(Milestone, (), (CostOptions, Rewards))

std::vector<ProductSku> ToSkus(const std::vector<Sku>& rewards) {
    std::vector<ProductSku> skus;
    for (const auto& reward : rewards) {
        skus.push_back({reward.SkuId, reward.SkuData.Amount});
    }
    return skus;
}

bool HasObject(const boost::json::object& members, std::string_view name) {
    const auto* value = members.if_contains(name);
    return value && value->is_object();
}

void AddItem(const Item& item, std::vector<Product>& products) {
    Product product{.Name = item.Cost.ProductName, .Skus = ToSkus(item.Rewards)};
    const auto& attribute = item.Cost.PageAttributeId;
    std::from_chars(attribute.data(), attribute.data() + attribute.size(), product.PageAttributeId);
    products.push_back(std::move(product));
}

void AddMilestone(const Milestone& milestone, std::vector<Product>& products) {
    for (const auto& option : milestone.CostOptions) {
        if (const auto& cost = option.RealMoneyCostObject) {
            products.push_back({.Name = cost->MobileProductName,
                                .PageId = cost->ExternalPageId,
                                .Skus = ToSkus(milestone.Rewards.Skus)});
        }
    }
}

void AddAll(const JsonValue& configuration, std::vector<Product>& products) {
    if (const auto* list = configuration.if_array()) {
        for (const auto& value : *list) {
            AddAll(value, products);
        }
        return;
    }
    const auto* members = configuration.if_object();
    if (!members) {
        return;
    }
    if (HasObject(*members, "cost") && members->at("cost").as_object().contains("productName")) {
        AddItem(Json::FromValue<Item>(configuration), products);
    } else if (members->contains("costOptions")) {
        AddMilestone(Json::FromValue<Milestone>(configuration), products);
    }
    for (const auto& [name, value] : *members) {
        AddAll(value, products);
    }
}

}  // namespace

std::vector<Product> ProductsFor(const Call& call) {
    std::vector<Product> products;
    // Asks as a player so far on that he has every feature.
    constexpr std::int32_t room = 1000;
    for (const auto& feature : Feature::All()) {
        for (const auto& event : feature.Events()) {
            try {
                const auto json = event.Configuration ? event.Configuration.For(EventCall(call, room, {})) : "";
                AddAll(json.empty() ? JsonValue() : Json::Parse(json), products);
            } catch (const Exception&) {
                // A broken configuration costs only its own products. The game gets its error when it asks for that
                // feature.
            }
        }
    }
    return products;
}

}  // namespace Backend
