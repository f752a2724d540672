/*
 * Ties the store to the feature system: its configuration from the server and the player's saved
 * purchase counts, both under the key "store".
 */
#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Features/Store/Api/StoreDataModels.h"

namespace Kavo::Features::Store {

class StoreFeatureConfiguration final : public FeatureConfiguration<StoreClientConfigurationDataModel> {
public:
    std::string Key() const override { return "store"; }
};

struct StoreStateDto {
    OrderedMap<std::string, std::int32_t> PurchaseCountByItemId;

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
// A new field has to be listed here as well, or the description that reflection works with lacks
// it.
BOOST_DESCRIBE_STRUCT(StoreStateDto, (), (PurchaseCountByItemId))

class StoreFeatureState final : public FeatureState<StoreStateDto> {
public:
    static constexpr auto Id = "store";

    std::string Key() const override { return Id; }

private:
    void Initialize(Ref<StoreStateDto> data) override {
        // A player without saved data starts with an empty map, so Data() can be used without a
        // null check.
        SetData(data ? std::move(data) : std::make_shared<StoreStateDto>());
    }
};

}  // namespace Kavo::Features::Store
