/*
 * Turns item amounts into text and finds item pictures in two lists: plain pictures by item, and
 * pile pictures by item and size. The pile lookup can fall back on the plain one. Lookups return
 * references into the lists, so these stay valid only while the settings live and their lists
 * don't change.
 */
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

#include "Engine/Assets/Assets.h"

namespace Kavo::Features::SkuSystem {

std::string SkuAmountFormatter::Format(int amount, SkuAmountFormat format) {
    if (format == SkuAmountFormat::Full) {
        return Text::Thousands(amount);
    }
    // Negative amounts end up here too, so -5 gives "x-5".
    if (amount < 100) {
        return "x" + std::to_string(amount);
    }
    if (amount < 1000) {
        return std::to_string(amount);
    }
    // Rounds to a tenth of a thousand; halves go up.
    auto tenths = (static_cast<std::int64_t>(amount) + 50) / 100;
    // 1,549 gives 15 tenths and "1.5K"; 1,950 gives 20 tenths and "2K", since a zero tenth is left
    // out. No unit is larger than "K", so a million reads "1000K".
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "K";
}

void SkuIconSettings::Require(Ref<const SkuIconSettings>& settings) {
    if (!settings) {
        settings = Assets::Load<SkuIconSettings>(Key);
    }
}

std::vector<Core::SkuId> SkuIconSettings::AvailableSkuIds() const {
    std::vector<Core::SkuId> skuIds;
    for (const auto& icon : Icons) {
        if (icon.Sprite) {
            skuIds.push_back(icon.SkuId);
        }
    }
    return skuIds;
}

const Ref<const Picture>& SkuIconSettings::GetSpriteForSku(Core::SkuId skuId) const {
    auto icon = std::ranges::find(Icons, skuId, &SkuIcon::SkuId);
    if (icon == Icons.end()) {
        throw ArgumentError("skuId", "Sprite not found for SKU ID: " + Enums::Name(skuId));
    }
    return icon->Sprite;
}

const Ref<const Picture>& SkuIconSettings::GetSpriteForPrimeSku(Core::SkuId skuId, PileSize size,
                                                                bool useRegularFallback) const {
    for (const auto& icon : PrimeIcons) {
        // An entry without a picture counts as missing, so a later entry for the same item and
        // size can still match.
        if (icon.SkuId == skuId && icon.Size == size && icon.Sprite) {
            return icon.Sprite;
        }
    }
    if (!useRegularFallback) {
        throw ArgumentError("skuId",
                            Text::Format("Prime icon not found for SKU ID: {0}, with pile size: {1}", skuId, size));
    }
    return GetSpriteForSku(skuId);
}

std::vector<Ref<const Picture>> SkuIconSettings::GetPrimeSpritesForSize(PileSize size) const {
    std::vector<Ref<const Picture>> sprites;
    for (const auto& icon : PrimeIcons) {
        if (icon.Size == size && icon.Sprite) {
            sprites.push_back(icon.Sprite);
        }
    }
    return sprites;
}

}  // namespace Kavo::Features::SkuSystem
