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

// The bigger the reward, the bigger the pile.
enum class PileSize : std::int32_t { Undefined, VerySmall, Small, Medium, Large, VeryLarge, Huge };
BOOST_DESCRIBE_ENUM(PileSize, Undefined, VerySmall, Small, Medium, Large, VeryLarge, Huge)

struct SkuIcon {
    Core::SkuId SkuId = Core::SkuId::Unknown;
    Ref<const Picture> Sprite;
};
BOOST_DESCRIBE_STRUCT(SkuIcon, (), (SkuId, Sprite))

struct PrimeSkuIcon : SkuIcon {
    PileSize Size = PileSize::Undefined;
};
BOOST_DESCRIBE_STRUCT(PrimeSkuIcon, (SkuIcon), (Size))

// The one table of what items look like. Templates name it, so that its pictures are loaded with them.
struct SkuIconSettings {
    static constexpr auto Key = "Settings/SkuIcons";
    // Loads the settings for views whose template doesn't name them, at once if they aren't loaded yet.
    static void Require(Ref<const SkuIconSettings>& settings);

    std::vector<SkuIcon> Icons;
    std::vector<PrimeSkuIcon> PrimeIcons;

    std::vector<Core::SkuId> AvailableSkuIds() const;
    // Throws for an item without a picture.
    const Ref<const Picture>& GetSpriteForSku(Core::SkuId skuId) const;
    // The picture of a pile of this size. If there is none, returns the plain picture if `useRegularFallback` allows
    // it, and throws otherwise.
    const Ref<const Picture>& GetSpriteForPrimeSku(Core::SkuId skuId, PileSize size, bool useRegularFallback) const;
    std::vector<Ref<const Picture>> GetPrimeSpritesForSize(PileSize size) const;
};
BOOST_DESCRIBE_STRUCT(SkuIconSettings, (), (Icons, PrimeIcons))

}  // namespace Kavo::Features::SkuSystem
