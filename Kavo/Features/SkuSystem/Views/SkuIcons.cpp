#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

namespace Kavo::Features::SkuSystem {

std::string SkuAmountFormatter::Format(int amount, SkuAmountFormat format) {
    if (format == SkuAmountFormat::Full) {
        return Text::Thousands(amount);
    }
    if (amount < 100) {
        return "x" + std::to_string(amount);
    }
    if (amount < 1000) {
        return std::to_string(amount);
    }
    // Halves of a tenth go up.
    auto tenths = (static_cast<std::int64_t>(amount) + 50) / 100;
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "K";
}

const Ref<const Picture>& SkuIconSettings::GetSpriteForSku(Core::SkuId skuId) const {
    auto icon = std::ranges::find(Icons, skuId, &SkuIcon::SkuId);
    if (icon == Icons.end()) {
        throw ArgumentError("skuId", "Sprite not found for SKU ID: " + Enums::Name(skuId));
    }
    return icon->Sprite;
}

}  // namespace Kavo::Features::SkuSystem
