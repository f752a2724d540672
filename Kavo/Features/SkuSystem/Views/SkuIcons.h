#pragma once

#include "Engine/Drawing/Picture.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::SkuSystem {

enum class SkuAmountFormat : std::int32_t { Short, Full };
BOOST_DESCRIBE_ENUM(SkuAmountFormat, Short, Full)

struct SkuAmountFormatter {
    // Short: "x5", "250", "1.5K". Full: "1,500".
    static std::string Format(int amount, SkuAmountFormat format);
};

struct SkuIcon {
    Core::SkuId SkuId = Core::SkuId::Unknown;
    Ref<const Picture> Sprite;
};
BOOST_DESCRIBE_STRUCT(SkuIcon, (), (SkuId, Sprite))

// Settings/SkuIcons.
struct SkuIconSettings {
    std::vector<SkuIcon> Icons;

    // Throws for an item without a picture.
    const Ref<const Picture>& GetSpriteForSku(Core::SkuId skuId) const;
};
BOOST_DESCRIBE_STRUCT(SkuIconSettings, (), (Icons))

}  // namespace Kavo::Features::SkuSystem
